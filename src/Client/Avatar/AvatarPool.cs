using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>What the pool holds for figures.</summary>
public static class AvatarPool
{
    extension(TemplatePool pool)
    {
        /// <summary>Goes on until it is stopped, as do the two below.</summary>
        public SceneObject ParticleFluffySmoke { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        public SceneObject PoisonParticles { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        public SceneObject HealingParticles { get => pool.Get<SceneObject>(); set => pool.Set(value); }

        /// <summary>What builders point with.</summary>
        public LaserPointer LaserPointer { get => pool.Get<LaserPointer>(); set => pool.Set(value); }

        public AvatarModifier ShieldModifier { get => pool.Get<AvatarModifier>(); set => pool.Set(value); }

        /// <summary>Laid over what is to be noticed.</summary>
        public Material BlinkerDefaultMaterial { get => pool.Get<Material>(); set => pool.Set(value); }

        public AvatarInputControllerAndroidSettings AvatarInputControllerAndroidSettings { get =>
            pool.Get<AvatarInputControllerAndroidSettings>(); set => pool.Set(value); }
    }
}
