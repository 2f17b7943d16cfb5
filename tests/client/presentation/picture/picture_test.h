/*
 * Sets up a small rendered battle scene for picture tests. The constructor starts the content,
 * opens the scene and fixes the lens and pitch of the camera; a test then moves the view with
 * LookAt and may set ExpectedErrors, which the destructor compares with the number of logged
 * lines.
 */
#pragma once

#include "client/presentation/graphics/camera_rig_lock_camera_y.h"
#include "client/presentation/graphics/culling_camera.h"
#include "register_all_types.h"
#include "tests/support/drawing_test.h"

namespace App::Client::Battle::Graphics
{

using namespace Lib::Engine;

// The small device with the battle's own shaders and camera, which looks at the origin. There is no noise.
class PictureTest : public DrawingTest
{
protected:
    PictureTest() : DrawingTest(&RegisterAllTypes)
    {
        auto files = EngineShaders();
        const DiskFolder content("content");
        for (auto& path : content.List())
            if (path.contains("/Custom/") || path.contains("ReprojectionCamera"))
                files[path] = content.Read(path);
        // The files must be complete before StartContent, which takes them by move.
        files["Shaders/Noise.asset"] = R"({ "$type": "Texture" })";
        StartContent(std::move(files));
        ActivateSceneNow(MakeScene("Battle", SceneMode::Single));

        Eye->SetName("Main Camera");
        Eye->IsOrthographic = false;
        Eye->FieldOfView = 32;
        Eye->Near = 5;
        Eye->Far = 42;
        Eye->GetTransform().SetEuler({52, 0, 0});
        Eye->Node().AddComponent<Zarvik::CameraRigLockCameraY>();
        Eye->Node().AddComponent<Culling::CullingCamera>();
        LookAt({0, 0});
    }

    ~PictureTest() override { EXPECT_EQ(Log.Lines().size(), ExpectedErrors) << Log.Lines().back(); }

    // The pitch is 52 degrees and 23.53416 / tan 52° = 18.3869, so the middle of the view meets
    // height 0 exactly at the given point. Height, offset and pitch must change together.
    void LookAt(Vector2 ground) { Eye->GetTransform().SetPosition({ground.x, 23.53416f, ground.y - 18.3869f}); }

    std::size_t ExpectedErrors = 0;
};

}
