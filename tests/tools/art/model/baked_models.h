#pragma once

#include "engine/assets/content_build.h"
#include "engine/assets/payload_files.h"
#include "engine/render/mesh_payload.h"

#include <gtest/gtest.h>

// Runs the content step, with its bakes, on a few files.
class BakedModels : public testing::Test
{
protected:
    using Files = std::map<std::string, std::string>;

    static void SetUpTestSuite();

    // Answers the faults. A palette with "red" and "blue" and an actor's material are there unless they are given.
    std::string Build(Files files);

    template <class T>
    T& Loaded(const std::string& address)
    {
        auto* object = _content.Store->Load<T>(address);
        return object ? *object : throw std::runtime_error("there is no " + address);
    }

    // as a file of the build
    bool Knows(const std::string& address) const { return _content.Files.Find(address); }

    static std::string PayloadOf(const std::string& address)
    {
        return Lib::Engine::ReadPayload(Lib::Engine::PayloadPath(address));
    }

    static Lib::Engine::MeshData MeshOf(const std::string& address)
    {
        return Lib::Engine::DecodeMesh(PayloadOf(address));
    }

    // above 0 when its faces look outwards
    static float VolumeOf(const Lib::Engine::MeshData& mesh);

private:
    Lib::Engine::MemoryFolder _source;
    Lib::Engine::ContentBuild _content;
};
