using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>Access to the avatar templates of the pool.</summary>
public static class AvatarsPool
{
    extension(TemplatePool pool)
    {
        /// <summary>Plays until it is stopped, like the next two.</summary>
        public SceneObject ParticleFluffySmoke { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        public SceneObject PoisonParticles { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        public SceneObject HealingParticles { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        /// <summary>The pointer of builders.</summary>
        public LaserPointer LaserPointer { get => pool.Get<LaserPointer>(); set => pool.Set(value); }

        public AvatarModifier ShieldModifier { get => pool.Get<AvatarModifier>(); set => pool.Set(value); }

        /// <summary>Drawn over objects to highlight them.</summary>
        public Material BlinkerDefaultMaterial { get => pool.Get<Material>(); set => pool.Set(value); }

        public AvatarInputControllerAndroidSettings AvatarInputControllerAndroidSettings { get =>
            pool.Get<AvatarInputControllerAndroidSettings>(); set => pool.Set(value); }
    }
}
