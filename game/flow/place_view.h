#pragma once
// How a place with buildings on both sides is seen: on a narrow window as wide as on a usual one, and higher.
float placeView(float fieldOfView);  // degrees, as authored for the usual window
