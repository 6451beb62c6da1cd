using Pavuro.Client.Session;

namespace Pavuro.Client.Themes;

/// <summary>
/// Rings, drops and spray where something goes through the water's surface. Everybody who moves reports here in each frame.
/// </summary>
public sealed class SplashController : Component
{
    /// <summary>Metres a second at which a splash is loudest.</summary>
    const float LoudestSpeed = 30;

    readonly Dictionary<int, ObjectData> objectIDToData = [];
    readonly List<int> gone = [];
    int currentObjectID;

    public required ParticleSystem WaterRingParticles { get; set; }

    /// <summary>A new ring after so many seconds in the water, or so many metres.</summary>
    public float TimeBeforeNewRingIsEmitted { get; set; } = 1.2f;

    /// <inheritdoc cref="TimeBeforeNewRingIsEmitted"/>
    public float DistanceBeforeNewRingIsEmitted { get; set; } = 1.5f;

    public required ParticleSystem WaterSplashParticles { get; set; }

    /// <summary>For each metre a second.</summary>
    public float BaseNumberOfSplashParticles { get; set; } = 1;

    /// <inheritdoc cref="BaseNumberOfSplashParticles"/>
    public float BaseSplashParticlesSpeed { get; set; } = 0.5f;

    /// <summary>Mixed with the water's colour.</summary>
    public Color SplashTint { get; set; } = Color.White;

    public required ParticleSystem WaterPillarParticles { get; set; }

    /// <summary>Particles for each metre a second, one above the other.</summary>
    public float WaterPillarDensity { get; set; } = 0.5f;

    /// <inheritdoc cref="SplashTint"/>
    public Color PillarTint { get; set; } = Color.White;

    public float SplashSoundVolume { get; set; } = 0.5f;

    public required AudioClip SplashSound { get; set; }

    /// <summary>For something new that moves.</summary>
    public int NewObjectID() => ++currentObjectID;

    /// <param name="bounds">Of the thing, in the world.</param>
    /// <param name="id">From <see cref="NewObjectID"/>.</param>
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
                // A hair above, where waves don't cover it.
                WaterRingParticles.Transform.Position = place + new Vector3(0, 0.02f, 0);
                WaterRingParticles.Emit(1);
            }
            if (!seen.IsInWater)
                Splash(place, velocity, water.WaterColor);
            seen = seen with { IsInWater = true };
        }
        objectIDToData[id] = seen;
    }

    /// <summary>Who has left the water splashes when he comes back.</summary>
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
        QBGameControllerBase.AudioManager.OrNone()?.Play("AvatarWaterSplashSound", SplashSound, place,
            SplashSoundVolume * Math.Clamp(-velocity.Y / LoudestSpeed, 0, 1), SoundRangeDistance.Long, 1);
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
