namespace Pavuro.Foundation;

/// <summary>An effect from a pool that plays once when it is taken and then goes back by itself. Its system must not loop.</summary>
public sealed class OneShotPooledParticleSystem : Component
{
    PoolEnums type;

    /// <summary>The system on the same object, unless another one is set.</summary>
    public ParticleSystem? Particles { get; set; }

    public static ParticleSystem? Instantiate(PoolEnums kind)
    {
        var effect = EnumPoolManager.Current.Instantiate<Component>(kind).OrNone()?.Get<OneShotPooledParticleSystem>();
        if (effect == null)
            return null;
        effect.type = kind;
        return effect.Particles;
    }

    /// <summary>At a place relative to the pools' object.</summary>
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

    protected override void OnCreate() => Particles = Particles.OrNone() ?? Get<ParticleSystem>();

    protected override void Update()
    {
        if (Particles == null || Particles.Time >= Particles.Duration)
            EnumPoolManager.Current.Return(this, type);
    }
}
