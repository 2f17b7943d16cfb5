/*
 * Each update moves the time on, looks for a loop point, fills a short queue of frames to decode
 * and shows the newest one that is both due and ready. Frame numbers go on rising over all loops,
 * and only the choice of a file takes the remainder. A Frame is shared by the queue and its
 * decoding, so Stop can empty the queue while work still runs.
 */
#include "engine/render/video_player.h"

#include "engine/base/engine_log.h"
#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/loop/posted_work.h"
#include "engine/render/jpeg_file.h"

namespace Lib::Engine
{

static constexpr std::size_t framesAhead = 3;
// Follows the lifetime of Frame objects, so a frame dropped by Stop counts until its decoding lets
// go of it.
static int picturesInMemory = 0;

struct VideoPlayer::Frame
{
    explicit Frame(std::int64_t number) : Number(number) { ++picturesInMemory; }
    ~Frame() { --picturesInMemory; }

    const std::int64_t Number;
    bool IsReady = false; // until then the rest belongs to the decoding
    JpegPicture Picture;
    std::exception_ptr Failure;
};

// Owns a share of the file list and of the frame, so neither a dropped payload nor a cleared queue
// takes them away during Run.
class VideoPlayer::Decoding final : public WorkerJob
{
public:
    Decoding(std::shared_ptr<const VideoClip::FrameList> files, std::shared_ptr<Frame> frame)
        : _files(std::move(files)),
          _frame(std::move(frame))
    {}

    void Run() override
    {
        try
        {
            _frame->Picture = ReadJpeg((*_files)[static_cast<std::size_t>(_frame->Number) % _files->size()]);
        }
        catch (...)
        {
            // Kept for ShowDueFrame to log. The frame still becomes ready, or it would block the
            // queue behind it.
            _frame->Failure = std::current_exception();
        }
    }

    void Finish() override { _frame->IsReady = true; }

private:
    std::shared_ptr<const VideoClip::FrameList> _files;
    std::shared_ptr<Frame> _frame;
};

int VideoPlayer::PicturesInMemory() { return picturesInMemory; }

void VideoPlayer::SetClip(Ref<VideoClip> clip)
{
    if (std::exchange(_clip, clip) != clip)
        Stop();
}

void VideoPlayer::Play()
{
    _isPrepared = _isPlaying = true;
    _isPaused = false;
}

void VideoPlayer::Stop()
{
    _isPrepared = _isPlaying = false;
    _time = 0;
    _shown = -1;
    _ahead.clear();
}

void VideoPlayer::OnEnabled()
{
    if (PlaysWhenEnabled)
        Play();
}

// At 15 frames a second, 2 seconds give frame 30. In a clip of 20 frames that is file 10 of the
// second loop.
std::int64_t VideoPlayer::DueFrame() const { return TruncTo<std::int64_t>(_time * _clip->Rate); }

void VideoPlayer::OnUpdate()
{
    if (!_isPrepared || !_clip || !_clip->AskForPayload())
        return;

    // its payload couldn't be had, which is logged already
    if (!_clip->Frames() || _clip->Frames()->empty())
        return Stop();

    const auto count = std::ssize(*_clip->Frames());
    const auto loop = DueFrame() / count;
    // The time waits for the first shown frame, so slow decoding at the start skips nothing. A
    // negative speed counts as 0, since the queue only goes forward.
    if (IsPlaying() && _shown >= 0)
        _time += Clock::UnscaledDelta() * std::max(PlaybackSpeed, 0.0f);
    // With 20 frames, going from frame 19 to 20 lifts the quotient from 0 to 1. A long step over
    // several loops still counts as one loop point.
    const bool isAtLoopPoint = DueFrame() / count > loop;

    if (isAtLoopPoint && !IsLooping)
        Stop();
    else
        DecodeAhead();
    // Asks _isPlaying and not IsPlaying(), so a paused player still shows its due frame while one
    // that is only prepared shows none. After the Stop above it is false.
    if (_isPlaying)
        ShowDueFrame();
    // Comes last, so that a listener may call Play or SetClip without the rest of the update
    // working on the changed state.
    if (isAtLoopPoint)
        LoopPointReached.Raise();
}

void VideoPlayer::DecodeAhead()
{
    while (_ahead.size() < framesAhead)
    {
        // Follows the last queued frame, or the shown one, but never starts behind the due one.
        // With frame 4 shown, an empty queue and 9 due, it queues 9, 10 and 11.
        const auto number = std::max(DueFrame(), (_ahead.empty() ? _shown : _ahead.back()->Number) + 1);
        if (!IsLooping && number >= std::ssize(*_clip->Frames()))
            return;

        auto job = std::make_unique<Decoding>(_clip->Frames(), _ahead.emplace_back(std::make_shared<Frame>(number)));
        if (!BakedAsset::IsAlwaysAwaited)
        {
            StartJob(std::move(job));
            continue;
        }
        // Decoded on the spot, so the frame is ready for ShowDueFrame in this same update.
        job->Run();
        job->Finish();
    }
}

void VideoPlayer::ShowDueFrame()
{
    std::shared_ptr<Frame> frame;
    // Takes off all frames that are due and keeps the newest. It halts at the first that isn't
    // ready, so the order holds even when a later one is decoded sooner.
    for (; !_ahead.empty() && _ahead.front()->IsReady && _ahead.front()->Number <= DueFrame(); _ahead.pop_front())
        frame = _ahead.front();
    if (!frame)
        return;

    // Set before the failure and the texture are looked at, because the time only runs once a
    // frame counts as shown.
    _shown = frame->Number;
    if (frame->Failure)
        return EngineLog::Exception(frame->Failure, _clip.Get());
    if (!TargetTexture)
        return;

    auto& [width, height, pixels] = frame->Picture;
    if (TargetTexture->Width() == width && TargetTexture->Height() == height)
        TargetTexture->SetPixels({0, 0, width, height}, pixels);
    else
        TargetTexture->Create(width, height, pixels);
}

void VideoPlayer::Describe(TypeBuilder<VideoPlayer>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_clip, .Json = "Clip"),
        FIELD(TargetTexture),
        FIELD(PlaysWhenEnabled),
        FIELD(IsLooping),
        FIELD(PlaybackSpeed),
    });
    type.Operations({OPERATION(Play), OPERATION(Stop)});
}

}
