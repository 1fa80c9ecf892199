#pragma once
// Kinds of advertisements. Each has a pool of its own.
#include "engine/core/describe.h"

ENUM(AdType, Null = -1, AD = 0, Video = 1, Banner = 2, ScreenVideo = 3, NativeModel = 4, NatveRendering = 5,
     OpenScreen = 6, InformationFlow = 7, FloatIcon = 8)
