/*
 * Show takes sparks from the pool, hangs them on the avatar and starts a wait; Update plays them
 * once it is over and gives them back when they have ended. The pool hands the same object out
 * again, so Show must set anew whatever an earlier use left behind.
 */
namespace Pavuro.Client.Avatar;

/// <summary>Sparks about a player who has won experience, a moment after he did what earned it.</summary>
public sealed class AvatarPooledXPParticles : Component
{
    const float WaitBeforeStartDuration = 1.2f;

    /// <summary>Above the feet.</summary>
    static readonly Vector3 place = new(0, 1, 0);

    ParticleSystem particles = null!;
    float initStartTime;
    bool hasStarted;

    public static void Show(Transform avatar, int xpDelta)
    {
        var sparks = EnumPoolManager.Current.Instantiate<AvatarPooledXPParticles>(PoolEnums.XP);
        if (sparks == null)
            return;
        sparks.Object.SetParent(avatar.Object, keepWorldPose: false);
        sparks.Transform.LocalPosition = place;
        sparks.particles.Stop();
        sparks.particles.Rate = xpDelta;
        (sparks.hasStarted, sparks.initStartTime) = (false, Time.Now);
    }

    protected override void OnCreate() => particles = Get<ParticleSystem>()!;

    protected override void Update()
    {
        // Until hasStarted is set, silent particles mean waiting; afterwards they mean the end,
        // and the object goes back.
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
