#pragma once

namespace carrom {

// The board's measures in units of about 9.5 mm. Its middle is the origin, its surface lies at y = 0; the
// near player sits at negative z.
constexpr float kBoardHalf = 38.8f;  // from the middle to the inner edge of the frame
constexpr float kFrameWidth = 2.7f;  // of the wood around it; 42 units are seen to each side
constexpr float kPieceRadius = 1.65f;
constexpr float kPieceHeight = 0.9f;             // of the striker too
constexpr float kRestHeight = kPieceHeight / 2;  // where the object of a piece is while it lies on the board
constexpr float kStrikerRadius = 2.178f;
constexpr float kPocketRadius = 2.35f;
constexpr float kPocketAt = kBoardHalf - kPocketRadius;  // of a pocket's middle, on both axes
constexpr float kBaseline = 28.f;  // of the striker's line, from the middle of the board
constexpr float kBaselineHalf =
    25.f;  // how far the striker slides to each side; there the end circles are centred

// Layers that the guide line's test skips: pieces, and what only takes touches and sweeps. The latter passes
// through everything.
constexpr int kPieceLayer = 12, kGhostLayer = 13;

}  // namespace carrom
