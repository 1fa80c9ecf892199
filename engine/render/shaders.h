#pragma once
// The few small shaders of the world, for files of this folder only.
//
// Every mesh comes with an array `item`: its tint, cover, traits (grey, glow, size, snow), two more colours, and then
// three rows for each joint's place. Fragment shaders know its beginning as `trait`, which must be exactly as long as
// they use. Places reach the shaders as the game tells them; only the view turns them into OpenGL's.
constexpr int kItemHead = 5;

extern const char* const kWorldVertex;  // figures, props, floors
extern const char* const kToyFragment;
extern const char* const kTilesFragment;
extern const char* const kFlatFragment;
extern const char* const kBehindFragment;
extern const char* const kEdgeVertex;
extern const char* const kEdgeFragment;
extern const char* const kPlainVertex;  // the same for weak devices
extern const char* const kPlainFragment;
extern const char* const kPlainTilesVertex;
extern const char* const kPlainTilesFragment;
extern const char* const kShadowVertex;
extern const char* const kShadowFragment;
extern const char* const kMarkVertex;  // particles, trails, lines, decals
extern const char* const kMarkFragment;
extern const char* const kHiddenMarkFragment;
extern const char* const kScreenVertex;  // passes over a whole picture
extern const char* const kSkyFragment;
extern const char* const kBlurFragment;
extern const char* const kLensFragment;
