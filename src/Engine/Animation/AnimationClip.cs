using System.Collections;

namespace Pavuro.Engine;

/// <summary>
/// A movement of named bones over time, defined as a table: <c>new AnimationClip("Walk", 0.8f, loops: true) { { "LeftLeg", Channel.Pitch,
/// Curve.Smooth((0, 30), (0.4f, -30), (0.8f, 30)) } }</c>. The bone "" is the animation player's own object.
/// </summary>
public sealed class AnimationClip : Asset, IEnumerable<AnimationTrack>
{
    readonly List<AnimationTrack> tracks = [];
    readonly List<(float Time, string Method)> calls = [];

    public AnimationClip(string name, float length, bool loops = false)
    {
        Name = name;
        Length = length;
        Loops = loops;
    }

    public float Length { get; }

    public bool Loops { get; }

    internal List<AnimationTrack> Tracks => tracks;

    internal List<(float Time, string Method)> Calls => calls;

    public void Add(string bone, Channel channel, Curve curve) => tracks.Add(new(bone, channel, curve));

    /// <summary>Calls the method with this name on the components beside the player whenever the clip passes this time.</summary>
    public void Add(float time, string method) => calls.Add((time, method));

    IEnumerator<AnimationTrack> IEnumerable<AnimationTrack>.GetEnumerator() => tracks.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => tracks.GetEnumerator();
}

public readonly record struct AnimationTrack(string Bone, Channel Channel, Curve Curve);

/// <summary>
/// The property of a bone that a track changes, relative to the rest pose: offsets in units, rotations in degrees, scales as factors.
/// </summary>
public enum Channel
{
    X, Y, Z,
    Pitch, Yaw, Roll,
    ScaleX, ScaleY, ScaleZ,
}
