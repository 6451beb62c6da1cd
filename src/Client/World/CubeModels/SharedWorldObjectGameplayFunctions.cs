using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>Explosions, and the dust of what breaks.</summary>
public static partial class SharedWorldObjectGameplayFunctions
{
    /// <summary>Whether anybody would see an effect there: it is before the camera, and not beyond its sight.</summary>
    public static bool DoParticleEffect(Vector3 position)
    {
        if (Camera.Main is not { } camera)
            return false;
        var toEffect = position - camera.Transform.Position;
        return Vector3.Dot(camera.Transform.Forward, toEffect) > 0 && toEffect.LengthSquared() < camera.Far * camera.Far;
    }

    /// <summary>Is heard from everywhere, and shown where somebody sees it.</summary>
    /// <param name="particleTemplate">With particle systems on it or below; it goes by itself when they have ended.</param>
    /// <param name="radius">Factor on the size of all particles.</param>
    public static void DustEfffect(SceneObject particleTemplate, Vector3 position, float radius)
    {
        if (particleTemplate.Get<AudioSource>().OrNone() is { } sound)
            QBGameControllerBase.AudioManager.OrNone()?.Play(particleTemplate.Name, sound, position);
        if (!DoParticleEffect(position))
            return;
        foreach (var particles in particleTemplate.Copy(position, Quaternion.Identity).GetAllBelow<ParticleSystem>())
            particles.SizeFactor = radius;
    }
}
