/*
 * Drives the streaming of props around the camera frame by frame and compares the cells whose
 * props are drawn with expected lists. Streamed fills a grid and hands it to the partition;
 * ShownAfterFrameAt moves the camera, runs one frame and turns the renderers that are on into
 * text. The frames of a test build on each other, since unfinished switches carry over to the next
 * one.
 */
#include "client/presentation/buildings/streamed_buildings.h"
#include "client/presentation/streaming/streaming_objects_provider.h"
#include "client/presentation/streaming/streaming_spatial_partition.h"
#include "engine/scene/scene_search.h"
#include "tests/client/presentation/picture/picture_test.h"

#include <numeric>
#include <random>
#include <set>

namespace App::Client::Battle::Graphics::Streaming
{

using Views::Buildings::BuildingView;
using Views::Buildings::StreamedBuildings;

namespace
{

// 8 x 8 cells of 5 units with a block of 3 x 3. Each has a prop in its middle and costs a third of a frame's budget.
class Streamed : public PictureTest
{
protected:
    // Nine copies are just enough for a full block, so new props have to wait until old ones have
    // given theirs back.
    explicit Streamed(int copies = 9)
    {
        auto& prototype = AddQuad(Plain(Red));
        SceneData data(5, 1, 8);
        data.IdToPrototype = {&prototype.Node()};
        data.PrototypeIdToCount = {copies};
        for (int id = 0; id < 64; ++id)
        {
            // Id 19 has column 19 / 8 = 2 and row 19 % 8 = 3, so it stands at (12.5, 0, 17.5), in
            // cell "23".
            data.ProxyIdToProxy.emplace_back(0, Vector3(id / 8 * 5 + 2.5f, 0, id % 8 * 5 + 2.5f), FromEuler({0, 0, 0}),
                                             Vector3(1));
            data.StreamingCells[id].AddProxy(id);
            data.StreamingCells[id].CalculateRenderersDensity(1);
        }
        Partition = MakeNode("Streaming").AddComponent<StreamingSpatialPartition>();
        Partition->Initialize(std::move(data));
    }

    // Of each prop that is drawn its cell, as "23" for column 2 and row 3; with a mark when it casts no shadow.
    std::string ShownAfterFrameAt(Vector2 place)
    {
        LookAt(place);
        RunFrame(0);

        std::vector<MeshRenderer*> renderers;
        FindAll(renderers);
        // Sorted, so the order of the renderers does not matter; a prop drawn twice would show up
        // twice.
        std::multiset<std::string> cells;
        for (auto* renderer : renderers)
            if (const glm::ivec3 cell = renderer->GetTransform().Position() / 5.f; renderer->IsOn())
                cells.insert(Format("{0}{1}{2} ", cell.x, cell.z, renderer->CastsShadows ? "" : "'"));
        const auto text = std::accumulate(cells.begin(), cells.end(), std::string());
        // Cuts the last space. With no cells size() - 1 wraps round to npos, and the result is
        // still empty.
        return text.substr(0, text.size() - 1);
    }

    Ref<StreamingSpatialPartition> Partition;
};

class StreamedWithTooFewCopies : public Streamed
{
protected:
    StreamedWithTooFewCopies() : Streamed(7) {}
};

}

TEST_F(Streamed, CellsSwitchWithinTheBudgetUnlessTheCameraJumps)
{
    // Two cells switch per frame: on the way from column 2 to 3 first 12 and 13 go, then 11 goes
    // and 41 comes, then 42 and 43 come.
    const struct
    {
        Vector2 LookedAt;
        const char* Shown;
    } frames[] = {
        {{12, 12}, "11 12 13 21 22 23 31 32 33"},
        {{16, 12}, "11 21 22 23 31 32 33"},       // the last ones go first
        {{16, 12}, "21 22 23 31 32 33 41"},       // nothing comes before all have gone
        {{16, 12}, "21 22 23 31 32 33 41 42 43"}, // also while it stands
        {{21, 12}, "21 31 32 33 41 42 43"},
        {{16, 12}, "21 22 23 31 32 33 41 42 43"}, // turning back saves the one that was left
        {{-4, 1}, "00 01 10 11"},                 // just west of the origin is still its column
        {{-20, 1}, "00 01 10 11"},                // outside the grid the block stays
        {{38, 38}, "66 67 76 77"},
    };
    for (auto& frame : frames)
        EXPECT_EQ(ShownAfterFrameAt(frame.LookedAt), frame.Shown) << "frame " << &frame - frames;

    Partition->HideEverything = true;
    EXPECT_EQ(ShownAfterFrameAt({38, 38}), "");
    Partition->HideEverything = false;
    // Hiding took a single frame, but the return keeps to the budget, so two of the four cells are
    // back.
    EXPECT_EQ(ShownAfterFrameAt({38, 38}), "66 67");
}

TEST_F(Streamed, AWalkEndsAsAFreshStartThereAndNeedsNoMoreCopies)
{
    const auto fresh = ShownAfterFrameAt({22, 22});
    std::mt19937 random(3);
    Vector2 place(22, 22);
    for (int move = 0; move < 400; ++move)
    {
        const float reach = move % 20 == 0 ? 30 : 5;
        // A reach of 5 is at most one cell along each axis, 30 can be a jump. The grid spans 0 to
        // 40, so the walk also leaves it by up to 8 units.
        place = glm::clamp(place + (Vector2(random() % 101, random() % 101) / 50.f - 1.f) * reach, -8.f, 48.f);
        ShownAfterFrameAt(place);
    }
    // At worst nine cells must go and nine come, which takes nine frames at two per frame. That
    // the pool logged nothing on the way is checked by the destructor.
    for (int frame = 0; frame < 9; ++frame)
        ShownAfterFrameAt({22, 22});
    EXPECT_EQ(ShownAfterFrameAt({22, 22}), fresh);
}

TEST_F(StreamedWithTooFewCopies, ThePoolComplainsAndGrows)
{
    EXPECT_EQ(ShownAfterFrameAt({12, 12}), "11 12 13 21 22 23 31 32 33");
    // Seven copies for nine props: one error for each that was missing.
    ExpectedErrors = 2;
}

TEST_F(Streamed, ABuildingKeepsItsLookAndHandsItToNoOther)
{
    auto& building = *MakeNode("House").AddComponent<BuildingView>();
    // The house answers to the second entry. Closed, it hides the interior in cell 01; open, it
    // hides the roof in 00 and takes the shadow from the door in 10.
    MakeNode("Links").AddComponent<StreamedBuildings>()->Buildings = {
        {},
        {.RoofLinks = {{{0, 0, 0}, true}}, .InteriorLinks = {{{0, 1, 0}, true}}, .DoorLinks = {{{1, 0, 0}, true}, {}}}};
    const Vector2 near(-4, 1), far(38, 38);
    ShownAfterFrameAt(far);
    EXPECT_EQ(ShownAfterFrameAt(near), "00 10 11");

    // Entries are counted: after two and one exit somebody is still inside, so the house stays
    // open.
    building.OnPlayerEntered();
    building.OnPlayerEntered();
    building.OnPlayerExited();
    EXPECT_EQ(ShownAfterFrameAt(near), "01 10' 11");
    EXPECT_EQ(ShownAfterFrameAt(far), "66 67 76 77");
    EXPECT_EQ(ShownAfterFrameAt(near), "01 10' 11");

    // The last player leaves while the props of the house are out of view, and they must still
    // come back in the closed look.
    ShownAfterFrameAt(far);
    building.OnPlayerExited();
    EXPECT_EQ(ShownAfterFrameAt(near), "00 10 11");
}

}
