/*
 * Registers the figure's look, pointing and emote values by name with the variables it is given,
 * once, at construction. Whoever holds this object reads and writes them through the properties.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>Where a figure looks and points, in degrees, and what it expresses.</summary>
public sealed class LimbRotationRuntimeData(QBRuntimeDataVariables variables)
{
    /// <summary>
    /// The four angles share one interval; the emote is registered with a shorter one.
    /// </summary>
    const float LookInterval = 0.8f, EmoteInterval = 0.5f;

    public QBRuntimeDataVariable HeadRotationYaw { get; } = variables.New("headRotationYaw", LookInterval, writeThrough: false);

    public QBRuntimeDataVariable HeadRotationPitch { get; } = variables.New("headRotationPitch", LookInterval, writeThrough: false);

    public QBRuntimeDataVariable PointRotationYaw { get; } = variables.New("pointRotationYaw", LookInterval, writeThrough: false);

    public QBRuntimeDataVariable PointRotationPitch { get; } = variables.New("pointRotationPitch", LookInterval, writeThrough: false);

    public QBRuntimeDataVariable Emote { get; } = variables.New("emote", EmoteInterval, writeThrough: false);
}
