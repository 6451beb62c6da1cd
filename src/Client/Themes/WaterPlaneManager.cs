namespace Pavuro.Client.Themes;

/// <summary>The surface of the water. So far it knows how high it stands; how it looks is being built here.</summary>
public sealed class WaterPlaneManager : Component
{
    /// <summary>From the feet to the top of the head.</summary>
    const float avatarHeight = 2.1f;

    /// <summary>Whether the world has water.</summary>
    public bool IsActive { get; set; }

    public float WaterLevel { get; set; }

    /// <summary>How much of an avatar is under water, from 0 to 1, if its feet are there.</summary>
    public float ComputeAvatarWaterProximity(Vector3 position) =>
        IsActive ? Math.Clamp((WaterLevel - position.Y) / avatarHeight, 0, 1) : 0;
}
