using Pavuro.Client.Session;

namespace Pavuro.Client.Themes;

/// <summary>
/// Shows rings, drops and spray where something moves through the water's surface. All moving objects call this every frame.
/// </summary>
public sealed class SplashController : Component
{
    /// <summary>In meters per second. Faster splashes don't get louder.</summary>
    const float MaxVolumeSpeed = 30;

    readonly Dictionary<int, ObjectData> objectIDToData = [];
    readonly List<int> gone = [];
    int currentObjectID;

    public required ParticleSystem WaterRingParticles { get; set; }

    /// <summary>Rings appear after this many seconds in the water, or this many meters.</summary>
    public float TimeBeforeNewRingIsEmitted { get; set; } = 1.2f;

    /// <inheritdoc cref="TimeBeforeNewRingIsEmitted"/>
    public float DistanceBeforeNewRingIsEmitted { get; set; } = 1.5f;

    public required ParticleSystem WaterSplashParticles { get; set; }

    /// <summary>Per meter per second of speed.</summary>
    public float BaseNumberOfSplashParticles { get; set; } = 1;

    /// <inheritdoc cref="BaseNumberOfSplashParticles"/>
    public float BaseSplashParticlesSpeed { get; set; } = 0.5f;

    /// <summary>Blended with the water's color.</summary>
    public Color SplashTint { get; set; } = Color.White;

    public required ParticleSystem WaterPillarParticles { get; set; }

    /// <summary>Particles per meter per second of speed, one above the other.</summary>
    public float WaterPillarDensity { get; set; } = 0.5f;

    /// <inheritdoc cref="SplashTint"/>
    public Color PillarTint { get; set; } = Color.White;

    public float SplashSoundVolume { get; set; } = 0.5f;

    public required AudioClip SplashSound { get; set; }

    /// <summary>Creates an id for a moving object.</summary>
    public int NewObjectID() => ++currentObjectID;

    /// <param name="bounds">The object's bounds in the world.</param>
    /// <param name="id">An id from <see cref="NewObjectID"/>.</param>
    public void WaterSplash(WaterPlaneManager water, Bounds bounds, Vector3 velocity, int id)
    {
        if (bounds.Min.Y > water.WaterLevel)
            return;
        var seen = objectIDToData.GetValueOrDefault(id,
            new(float.PositiveInfinity, default, 0, false)) with { LastFrameInWater = Time.Frame };
        seen = seen with { TimeSinceLastRingEmission = seen.TimeSinceLastRingEmission + Time.Delta };
        if (bounds.Max.Y > water.WaterLevel)
        {
            var place = bounds.Center with { Y = water.WaterLevel };
            if (seen.TimeSinceLastRingEmission > TimeBeforeNewRingIsEmitted
                || Vector3.Distance(place, seen.LastRingPosition) > DistanceBeforeNewRingIsEmitted)
            {
                seen = seen with { TimeSinceLastRingEmission = 0, LastRingPosition = place };
                // Slightly above the surface, so that waves don't cover it.
                WaterRingParticles.Transform.Position = place + new Vector3(0, 0.02f, 0);
                WaterRingParticles.Emit(1);
            }
            if (!seen.IsInWater)
                Splash(place, velocity, water.WaterColor);
            seen = seen with { IsInWater = true };
        }
        objectIDToData[id] = seen;
    }

    /// <summary>Forgets objects that have left the water, so that they splash again when they return.</summary>
    public void CleanUpInactiveObjectIDs()
    {
        foreach (var (id, seen) in objectIDToData)
            if (Time.Frame - seen.LastFrameInWater > 1)
                gone.Add(id);
        foreach (int id in gone)
            objectIDToData.Remove(id);
        gone.Clear();
    }

    void Splash(Vector3 place, Vector3 velocity, Color waterColor)
    {
        QBGameControllerBase.AudioManager.OrNull()?.Play("AvatarWaterSplashSound", SplashSound, place,
            SplashSoundVolume * Math.Clamp(-velocity.Y / MaxVolumeSpeed, 0, 1), SoundRangeDistance.Long, 1);
        float speed = velocity.Length();

        WaterPillarParticles.Transform.Position = place;
        WaterPillarParticles.StartColor = Color.Lerp(waterColor, PillarTint, 0.5f);
        float height = speed * WaterPillarDensity;
        for (int step = 1; height > step; step++)
        {
            WaterPillarParticles.Speed = height - step;
            WaterPillarParticles.Emit(1);
        }

        WaterSplashParticles.Transform.Position = place;
        WaterSplashParticles.StartColor = Color.Lerp(waterColor, SplashTint, 0.5f);
        WaterSplashParticles.Speed = speed * BaseSplashParticlesSpeed;
        WaterSplashParticles.Emit((int)(speed * BaseNumberOfSplashParticles));
    }

    readonly record struct ObjectData(float TimeSinceLastRingEmission, Vector3 LastRingPosition, int LastFrameInWater, bool IsInWater);
}
