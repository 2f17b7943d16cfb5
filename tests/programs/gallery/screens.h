#pragma once

#include "tests/programs/gallery/exhibit.h"

// Blueprints whose root has a rectangle.

namespace Gallery
{

inline constexpr PixelSize InterfaceScreen{1920, 1080};

bool IsScreen(const ShownFile& file);

// On a canvas over the backdrop. Only components of the engine and of localization run.
Exhibit ShowOnCanvas(const ShownFile& file, const Options& options);

// Each is an error entry.
void ReportFindings();

// The screen on show, in three formats and all languages.
void WriteSurvey(const std::string& path);

// Without the gallery's backdrop, which is no cost of the screen.
void PrintCanvasStatistics();

}
