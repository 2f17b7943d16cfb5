/*
 * Plays a clip through a state machine and a puppet. Play only marks the director and lists it;
 * the work starts in the next AdvanceAll, whose first step binds the nodes.
 */
#include "engine/animation/director.h"

#include "engine/describe/type_builder.h"
#include "engine/loop/guard.h"

namespace Lib::Engine
{

// those that have stopped leave it in the next step
static std::vector<Ref<Director>> listed;

void Director::OnEnabled()
{
    if (PlaysWhenEnabled)
        Play();
}

void Director::Play()
{
    if (!IsOn())
        return;
    _isPlaying = _isAtStart = true;
    if (!std::exchange(_isListed, true))
        listed.push_back(this);
}

void Director::Stop()
{
    // The flag is cleared before the event is raised, so a listener may call Stop without a second
    // event, or Play anew.
    if (std::exchange(_isPlaying, false))
        Stopped.Raise(*this);
}

void Director::Advance(float seconds)
{
    if (!Clip)
        return Stop();
    if (std::exchange(_isAtStart, false))
    {
        if (!_controller || _controller->Motions.front().Clip != Clip)
            _controller = AnimatorController::Playing(Clip);
        _states.Reset(_controller.get());
        _puppet.Bind(Node(), *_controller);
    }

    _states.Advance(seconds);
    // Events are gathered while the step is fresh, but fired only once the pose is written, so
    // receivers see the new pose.
    _events.Gather(_states, 0);
    _puppet.Mix(*_controller, _states);
    _puppet.MoveNodes();
    _puppet.WriteMembers();
    _events.Fire(Node());

    // a receiver may have played it anew
    if (!_isAtStart && !Clip->Loops && _states.Time(0) >= 1)
        Stop();
}

void Director::AdvanceAll(float seconds)
{
    // The assignment inside the test also clears _isListed, so that a later Play lists the
    // director again.
    std::erase_if(listed, [](auto& director) { return !director || !(director->_isListed = director->_isPlaying); });
    // Advancing may run a Play that grows the list, which would invalidate iterators; an index
    // survives it.
    for (std::size_t i = 0; i < listed.size(); ++i)
        if (auto* director = listed[i].Get(); director && director->_isPlaying)
            Guard(director, [&] { director->Advance(seconds); });
}

void Director::Describe(TypeBuilder<Director>& type)
{
    type.Define<SceneBehaviour>({FIELD(Clip, .IsMain = true), FIELD(PlaysWhenEnabled)});
    type.Operations({OPERATION(Play), OPERATION(Stop)});
}

}
