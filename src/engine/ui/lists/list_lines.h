#pragma once

#include <vector>

namespace Lib::Engine
{

// The sizes of a list's lines along its axis, and where each begins; the first one at 0.
//
// Places are summed up only as far as somebody asks, so measuring a row near the view costs the same in a list of any
// length.
class ListLines
{
public:
    int Count() const { return static_cast<int>(_sizes.size()); }

    void Reset(int count, float size, float spacing);
    void Insert(int line, int count, float size);
    void Remove(int line, int count);

    float SizeOf(int line) const { return _sizes[line]; }
    void SetSize(int line, float size);

    double StartOf(int line) const;
    double EndOf(int line) const { return StartOf(line) + SizeOf(line); }
    double Length() const { return _sizes.empty() ? 0 : _sum + (Count() - 1.0) * _spacing; }

    // the first line that ends behind this place; Count() if none does
    int FirstEndingBehind(double place) const;

private:
    void ForgetFrom(int line);

    std::vector<float> _sizes;
    double _spacing = 0;
    double _sum = 0;
    mutable std::vector<double> _starts; // of the first lines
};

}
