using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>Where a figure looks and points, in degrees, and what it expresses.</summary>
public sealed class LimbRotationRuntimeData(QBRuntimeDataVariables variables)
{
    const float lookInterval = 0.8f, emoteInterval = 0.5f;

    public QBRuntimeDataVariable HeadRotationYaw { get; } = variables.New("headRotationYaw", lookInterval, writeThrough: false);

    public QBRuntimeDataVariable HeadRotationPitch { get; } = variables.New("headRotationPitch", lookInterval, writeThrough: false);

    public QBRuntimeDataVariable PointRotationYaw { get; } = variables.New("pointRotationYaw", lookInterval, writeThrough: false);

    public QBRuntimeDataVariable PointRotationPitch { get; } = variables.New("pointRotationPitch", lookInterval, writeThrough: false);

    public QBRuntimeDataVariable Emote { get; } = variables.New("emote", emoteInterval, writeThrough: false);
}
