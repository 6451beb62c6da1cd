namespace Pavuro.Foundation;

/// <summary>A pooled effect that plays once and then returns to its pool. Its particle system must not loop.</summary>
public sealed class OneShotPooledParticleSystem : Component
{
    PoolEnums type;

    /// <summary>Defaults to the particle system on the same object.</summary>
    public ParticleSystem? Particles { get; set; }

    public static ParticleSystem? Instantiate(PoolEnums kind)
    {
        var effect = EnumPoolManager.Current.Instantiate<Component>(kind).OrNull()?.Get<OneShotPooledParticleSystem>();
        if (effect == null)
            return null;
        effect.type = kind;
        return effect.Particles;
    }

    /// <summary>The position is relative to the pool manager's object.</summary>
    public static ParticleSystem? Instantiate(PoolEnums kind, Vector3 position, Quaternion rotation)
    {
        var particles = Instantiate(kind);
        if (particles != null)
        {
            particles.Transform.LocalPosition = position;
            particles.Transform.LocalRotation = rotation;
        }
        return particles;
    }

    protected override void OnCreate() => Particles = Particles.OrNull() ?? Get<ParticleSystem>();

    protected override void Update()
    {
        if (Particles == null || Particles.Time >= Particles.Duration)
            EnumPoolManager.Current.Return(this, type);
    }
}
