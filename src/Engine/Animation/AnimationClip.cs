using System.Collections;

namespace Pavuro.Engine;

/// <summary>
/// A movement of named bones over time, written down as a table: <c>new AnimationClip("Walk", 0.8f, loops: true)
/// { { "LeftLeg", Channel.Pitch, Curve.Smooth((0, 30), (0.4f, -30), (0.8f, 30)) } }</c>. The bone "" is the player's own object.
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

    /// <summary>When the clip passes this time, the method of that name is called on the components beside the player.</summary>
    public void Add(float time, string method) => calls.Add((time, method));

    IEnumerator<AnimationTrack> IEnumerable<AnimationTrack>.GetEnumerator() => tracks.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => tracks.GetEnumerator();
}

public readonly record struct AnimationTrack(string Bone, Channel Channel, Curve Curve);

/// <summary>What a track changes of a bone, measured from its resting pose: shifts in units, turns in degrees, scales as factors.</summary>
public enum Channel
{
    X, Y, Z,
    Pitch, Yaw, Roll,
    ScaleX, ScaleY, ScaleZ,
}
