/*
 * Creates one runtime variable per angle and one for the emote from the given
 * QBRuntimeDataVariables, each under its own LiveValue key and with writeThrough off.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>Where an avatar looks and points, in degrees, and its current emote.</summary>
public sealed class LimbRotationRuntimeData(QBRuntimeDataVariables variables)
{
    /// <summary>
    /// The four angles share one interval, so yaw and pitch of a direction keep equal timing
    /// settings; the emote's is shorter.
    /// </summary>
    const float LookInterval = 0.8f, EmoteInterval = 0.5f;

    public QBRuntimeDataVariable HeadRotationYaw { get; } = variables.New(LiveValue.HeadRotationYaw, LookInterval, writeThrough: false);

    public QBRuntimeDataVariable HeadRotationPitch { get; } = variables.New(LiveValue.HeadRotationPitch, LookInterval, writeThrough: false);

    public QBRuntimeDataVariable PointRotationYaw { get; } = variables.New(LiveValue.PointRotationYaw, LookInterval, writeThrough: false);

    public QBRuntimeDataVariable PointRotationPitch { get; } =
        variables.New(LiveValue.PointRotationPitch, LookInterval, writeThrough: false);

    /// <summary>
    /// Like the angles, created once during construction and without a setter, so the reference
    /// stays the same.
    /// </summary>
    public QBRuntimeDataVariable Emote { get; } = variables.New(LiveValue.Emote, EmoteInterval, writeThrough: false);
}
