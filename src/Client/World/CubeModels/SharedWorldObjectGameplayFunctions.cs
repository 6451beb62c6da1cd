using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>Explosions and dust effects.</summary>
public static partial class SharedWorldObjectGameplayFunctions
{
    /// <summary>Whether an effect at this position could be visible: in front of the camera and within its far plane.</summary>
    public static bool DoParticleEffect(Vector3 position)
    {
        if (Camera.Main is not { } camera)
            return false;
        var toEffect = position - camera.Transform.Position;
        return Vector3.Dot(camera.Transform.Forward, toEffect) > 0 && toEffect.LengthSquared() < camera.Far * camera.Far;
    }

    /// <summary>Plays the sound of an effect, and shows its particles if they could be visible.</summary>
    /// <param name="particleTemplate">Has particle systems on it or below. The copy is destroyed when they have ended.</param>
    /// <param name="radius">Size factor for all particles.</param>
    public static void DustEfffect(SceneObject particleTemplate, Vector3 position, float radius)
    {
        if (particleTemplate.Get<AudioSource>().OrNull() is { } sound)
            QBGameControllerBase.AudioManager.OrNull()?.Play(particleTemplate.Name, sound, position);
        if (!DoParticleEffect(position))
            return;
        foreach (var particles in particleTemplate.Copy(position, Quaternion.Identity).GetAllBelow<ParticleSystem>())
            particles.SizeFactor = radius;
    }
}
