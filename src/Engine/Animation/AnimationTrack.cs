/*
 * Ties a curve to the one channel of the bone, given by name, that it changes.
 */
namespace Pavuro.Engine;

public readonly record struct AnimationTrack(string Bone, Channel Channel, Curve Curve);
