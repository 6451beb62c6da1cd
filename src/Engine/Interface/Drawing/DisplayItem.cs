using System.Numerics;

namespace Pavuro.Engine;

/// <summary>A graphic as it is to be drawn, with what the things above it add. <paramref name="Clip"/>: left, bottom, right, top in pixels.</summary>
readonly record struct DisplayItem(Graphic Graphic, Rect Rect, Vector4 Clip, float Alpha, float Sink, bool CatchesPointer, bool PixelPerfect);
