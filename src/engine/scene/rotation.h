#pragma once

#include "engine/base/vectors.h"

namespace Lib::Engine
{

// Rotations and matrices of nodes: x right, y up, z forward, left-handed; angles in degrees.
//
// A positive turn about y leads from forward to the right, so a heading faces (sin, cos) of its angle on
// the ground; a positive turn about z leads from right to up, counter-clockwise on the screen.
//
// Everything here is single precision in the written order: hashes over world matrices must be the same
// on every machine.

// turns about z, then x, then y
Quaternion FromEuler(Vector3 degrees);

// with length 1
Quaternion Normalized(Quaternion rotation);

// each angle from 0 to below 360
Vector3 ToEuler(Quaternion rotation);

Quaternion FromAxis(float degrees, Vector3 axis);

// Looks along `forward`, which need not have length 1, with `up` as far up as possible. Without a
// direction it is no rotation.
Quaternion LookRotation(Vector3 forward, Vector3 up = {0, 1, 0});

// What a place, a rotation and a scale do to points, and the way back. A scale of 0 leads back to 0.
Matrix4 PoseMatrix(Vector3 position, Quaternion rotation, Vector3 scale);
Matrix4 InversePoseMatrix(Vector3 position, Quaternion rotation, Vector3 scale);

// first b, then a; both without perspective
Matrix4 Joined(const Matrix4& a, const Matrix4& b);

Vector3 MovePoint(const Matrix4& matrix, Vector3 point);

}
