#include "engine/render/bounds.h"
#include "tests/tools/art/model/baked_models.h"

#include <glm/geometric.hpp>

using namespace Lib::Engine;

namespace
{

using ModelTexts = BakedModels;

// Each edge is walked as often one way as the other.
bool IsClosed(const MeshData& mesh)
{
    using Point = std::array<float, 3>;
    auto corner = [&](std::size_t i) { return std::bit_cast<Point>(mesh.Vertices[mesh.Triangles[i]]); };
    std::map<std::pair<Point, Point>, int> edges;
    for (std::size_t i = 0; i < mesh.Triangles.size(); ++i)
    {
        const Point from = corner(i), to = corner(i - i % 3 + (i + 1) % 3);
        ++edges[{from, to}], --edges[{to, from}];
    }
    return std::ranges::all_of(edges, [](auto& edge) { return edge.second == 0; });
}

TEST_F(ModelTexts, ShapesBecomeClosedSurfacesThatFaceOutwards)
{
    const struct
    {
        const char* Shapes;
        Vector3 Low, High;
        float Volume;
    } cases[] = {
        {"ball 1 0 0  1 .5 .5", {0, -0.5f, -0.5f}, {2, 0.5f, 0.5f}, 1.05f},
        {"box 0 0 0  1 .5 .25 turn 0 90 0", {-0.25f, -0.5f, -1}, {0.25f, 0.5f, 1}, 1},
        {"limb 0 0 0 .5 | 0 2 0 .5", {-0.5f, -0.5f, -0.5f}, {0.5f, 2.5f, 0.5f}, 2.09f},
        {"ring 0 0 0  1 .25", {-1.25f, -0.25f, -1.25f}, {1.25f, 0.25f, 1.25f}, 1.23f},
        {"lathe 0 0 0 | 0 0 | 1 0 | .5 1 | 0 1", {-1, 0, -1}, {1, 1, 1}, 1.83f},
        {"plate 0 0 0 .25 | 0 0 | 1 0 | 1 1 | 0 2", {0, 0, -0.25f}, {1, 2, 0.25f}, 0.75f},
        {"box 0 0 0 1\ncut box 0 1 0 .5", Vector3(-1), Vector3(1), 7.5f},
        {"ball 0 0 0 1\nkeep box 0 1 0  2 1 2", {-1, 0, -1}, Vector3(1), 2.09f},
        {"box 1 0 0 .5 mirror", {-1.5f, -0.5f, -0.5f}, {1.5f, 0.5f, 0.5f}, 2},
        {"box 0 0 1 .25 around 4", {-1.25f, -0.25f, -1.25f}, {1.25f, 0.25f, 1.25f}, 0.5f},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Shapes);
        ASSERT_EQ(Build({{"A.model", std::string("budget 2000\npart red\n") + c.Shapes}}), "");
        const auto mesh = MeshOf("A_Mesh");
        const auto box = Bounds::Around(mesh.Vertices);
        EXPECT_LT(glm::distance(box.Min(), c.Low) + glm::distance(box.Max(), c.High), 0.05f);
        EXPECT_NEAR(VolumeOf(mesh), c.Volume, c.Volume * 0.03f);
        EXPECT_TRUE(IsClosed(mesh));
        EXPECT_LE(mesh.Triangles.size(), 3 * 2000u);
    }
}

TEST_F(ModelTexts, ACoatLiesOnItsPartWhereItsShapesReach)
{
    ASSERT_EQ(Build({{"A.model", "part red\nball 0 0 0 1\ncoat blue .1\nbox 0 1 0  2 .5 2"}}), "");
    const auto mesh = MeshOf("A_Mesh");
    std::vector<Vector3> coat;
    for (std::size_t i = 0; i < mesh.Vertices.size(); ++i)
        if (mesh.Colors[i].B > 0)
            coat.push_back(mesh.Vertices[i]);
    EXPECT_NEAR(Bounds::Around(coat).Min().y, 0.5f, 0.02f);
    EXPECT_NEAR(Bounds::Around(coat).Max().y, 1.1f, 0.03f);
}

TEST_F(ModelTexts, VariantsAndDetailsHaveMeshesOfTheirOwn)
{
    ASSERT_EQ(Build({{"Ball.shapes", "part red\nball 0 0 0 1\nLarge: ball 0 1 0 1"},
                     {"A.model", "variants Small Large\nbudget 100 1000\nuse Ball\npaint red #00ff00 #00ff00"}}),
              "");
    EXPECT_GT(VolumeOf(MeshOf("A_Large_Mesh")), VolumeOf(MeshOf("A_Small_Mesh")) * 1.4f);
    EXPECT_GT(MeshOf("A_SmallMenu_Mesh").Triangles.size(), MeshOf("A_Small_Mesh").Triangles.size() * 5);
    EXPECT_EQ(MeshOf("A_Small_Mesh").Colors[0].R, 0) << "a paint after `use` replaces the used one";
}

TEST_F(ModelTexts, FaultsNameFileAndLine)
{
    const struct
    {
        const char *Text, *Fault;
    } cases[] = {
        {"prat red", "A.model: line 1: expected a known word, such as part"},
        {"part rde\nball 0 0 0 1", "line 1: expected a paint, such as red"},
        {"bone Hip - 0 0 0\npart red on Hop\nball 0 0 0 1", "line 2: expected a bone, such as Hip"},
        {"part red\nball 0 0 0", "line 2: expected a number, found the end of the line"},
        {"part red\nball 0 0 0 0", "line 2: expected a size above 0"},
        {"ball 0 0 0 1", "line 1: expected a part above the shape"},
        {"use Loop", "Loop.shapes: line 1: expected a text that doesn't use this one"},
        {"use Lop", "line 1: expected the address of a text, such as Loop"},
        {"part red\nball 0 0 0 1 row 30 1 0 0 around 17", "line 2: expected at most 500 copies, found 510"},
        {"part red\nball 0 0 0 1\ncut ball 0 0 0 2", "line 1: expected a part with a surface"},
        {"part red\nball 0 0 0 1\ncoat blue .1\nball 5 0 0 1", "line 3: expected a coat with a surface"},
        {"budget 30\npart red hard loose\nbox 0 0 0 1 row 4 3 0 0\npart blue hard\nbox 0 3 0 1",
         "line 1: expected at most 30 triangles, found 60; the dearest parts: 48 at A.model:2, 12 at A.model:4"},
        {"file ../../secret.glb", "line 1: expected a file of the content"},
    };
    for (auto& c : cases)
        EXPECT_PRED_FORMAT2(testing::IsSubstring, c.Fault, Build({{"A.model", c.Text}, {"Loop.shapes", "use A"}}));
}

}
