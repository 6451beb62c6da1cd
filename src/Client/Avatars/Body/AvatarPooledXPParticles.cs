namespace Pavuro.Client.Avatars;

/// <summary>Particles around a player who has gained XP. They start a moment after the action that earned it.</summary>
public sealed class AvatarPooledXPParticles : Component
{
    const float WaitBeforeStartDuration = 1.2f;

    ParticleSystem particles = null!;
    float initStartTime;
    bool hasStarted;

    public void Initialize(int xpDelta)
    {
        particles.Stop();
        particles.Rate = xpDelta;
        (hasStarted, initStartTime) = (false, Time.Now);
    }

    protected override void OnCreate() => particles = Get<ParticleSystem>()!;

    protected override void Update()
    {
        if (!hasStarted && Time.Now > initStartTime + WaitBeforeStartDuration)
        {
            particles.Play();
            hasStarted = true;
        }
        else if (hasStarted && !particles.IsPlaying)
        {
            EnumPoolManager.Current.Return(this, PoolEnums.XP);
        }
    }
}
