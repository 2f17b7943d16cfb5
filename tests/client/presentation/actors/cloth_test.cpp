#include "client/presentation/cloth/spring_bones.h"
#include "engine/assets/catalogue.h"
#include "engine/scene/start_content.h"
#include "register_all_types.h"
#include "tests/engine/scene/recorder.h"

#include <glm/geometric.hpp>

using namespace Lib::Engine;

namespace App::Client::Battle::Graphics::ClothSimulation
{

namespace
{

// One bone of length 1 hangs from the origin. A sphere of radius 0.3 stands to its right.
class Cloth : public SceneTest
{
protected:
    Cloth()
    {
        RegisterAllTypes(Types());
        StartContent({{"Flag.blueprint", R"({
            "SpringManager": { "_dynamicRatio": 1, "_springBones": ["@Bone"], "_colliders": ["@Sphere"] },
            "children": [
                { "name": "Sphere", "position": [2, -1, 0], "SpringCollider": 0.3 },
                { "name": "Bone", "SpringBone": { "_child": "@Tip", "_boneAxis": [0, -1, 0] },
                  "children": [{ "name": "Tip", "position": [0, -1, 0] }] }] })"}});
        flag = &Instantiate(*Catalogue::Load<SceneNode>("Flag").WaitForCompletion());
        Pass(2);
    }

    ~Cloth() override
    {
        DestroyAllScenes();
        RunFrame(0);
        StopContent();
    }

    static void Pass(int frames)
    {
        for (int i = 0; i < frames; ++i)
            RunFrame(1.0 / 60);
    }

    Vector3 Tip() const { return flag->Child(1).Child(0).GetTransform().Position() - flag->GetTransform().Position(); }

    SceneNode* flag;
};

}

TEST_F(Cloth, LagsSwingsAndSettles)
{
    flag->GetTransform().SetPosition({0, 0, 0.5f});
    Pass(1);
    EXPECT_LT(Tip().z, -0.3f);

    RunFrame(0);
    float furthest = 0;
    for (int frame = 0; frame < 60; ++frame)
        Pass(1), furthest = std::max(furthest, Tip().z);
    EXPECT_GT(furthest, 0.05f);

    Pass(300);
    EXPECT_LT(glm::distance(Tip(), {0, -1, 0}), 0.01f);
}

TEST_F(Cloth, StaysOutOfSpheres)
{
    flag->Child(0).GetTransform().SetLocalPosition({0.1f, -1, 0});
    Pass(200);
    EXPECT_NEAR(glm::distance(Tip(), {0.1f, -1, 0}), 0.35f, 0.02f);
}

TEST_F(Cloth, DoesNotRememberWhereItWasSwitchedOff)
{
    flag->SetActive(false);
    flag->GetTransform().SetPosition({50, 0, 0});
    flag->SetActive(true);
    Pass(1);
    EXPECT_LT(glm::distance(Tip(), {0, -1, 0}), 0.01f);
}

}
