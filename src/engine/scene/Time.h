#pragma once

namespace engine {

constexpr float kPhysicsStep = 0.01f;  // seconds

// The frame's length in seconds: scaled, as it was, and smoothed over the last frames (scaled).
float frameTime();
float unscaledFrameTime();
float smoothFrameTime();

// 0 stops physics, scaled frame time and scaled waits; widgets and their tweens go on.
float timeScale();
void setTimeScale(float scale);

double timeNow();  // scaled seconds since the start
double realNow();  // unscaled
int frameCount();

int targetFrameRate();
void setTargetFrameRate(int framesPerSecond);

}  // namespace engine
