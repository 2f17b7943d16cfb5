#pragma once

#include "engine/render/value_sources.h"

#include <memory>
#include <string>
#include <vector>

namespace Lib::Engine::Gl
{

// One variant of one pass of a shader, on the device.
class Program
{
public:
    // What the device says of a text that it refuses.
    struct Complaint
    {
        int Line = 0; // 0 when it names none
        std::string Text;
    };

    // None, and the complaint filled, when the device refuses it.
    static std::unique_ptr<Program> Compile(const std::vector<std::string>& defines, const std::string& text,
                                            Complaint& complaint);

    // It draws in plain magenta, in place of those that are missing or refused.
    static Program& Magenta();

    explicit Program(unsigned linked);
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;
    ~Program();

    // Sets every value that it reads, so that none is left from the draw before.
    void Use(const ValueSources& values, const Matrix4& toWorld, bool hasColors) const;

private:
    struct Uniform
    {
        int Id;
        int Location;
        unsigned Type;
        int Count;
        int Unit; // of a texture
    };

    static void Set(const Uniform& uniform, const ValueSources::Found& value);
    void FindUniforms();

    unsigned _program;
    std::vector<Uniform> _uniforms;
    int _toWorld = -1;
    int _normalToWorld = -1;
    int _hasColors = -1;
};

}
