using Pavuro.Cubes;

namespace Pavuro.Client.Items;

/// <summary>
/// A projectile. It hits objects on the line from its owner's eyes. The visible bullet flies from the muzzle and arrives at the same time.
/// Every client simulates it.
/// </summary>
public sealed class Bullet : Component
{
    /// <summary>Each step starts this far before the end of the last one, so that objects exactly at that point aren't missed.</summary>
    const float Overlap = 0.01f;

    Pool home = null!;
    Ray lineOfFire;
    HashSet<int> ignored = [];
    IShooter shooter = null!;
    Vector3 start, target;
    float speed, range, travelled, airTime, maxAirTime, restTime;
    bool hasEnded;

    // Set by the template.

    public Renderer? Model { get; set; }

    public required TrailRenderer Trail { get; set; }

    /// <summary>Particles left behind, such as smoke.</summary>
    public ParticleSystem? Particles { get; set; }

    public Ray LineOfFire => lineOfFire;

    // The bullet may outlive its gun and its shooter, so it stores data about the shooter.

    /// <summary>Actor number of the shooter.</summary>
    public int Actor { get; set; }

    /// <summary>Whether the local player fired it.</summary>
    public bool IsLocal { get; set; }

    /// <summary>Position of the shooter.</summary>
    public Vector3 ActorPosition { get; set; }

    /// <param name="from">Where the visible bullet starts.</param>
    /// <param name="speed">In units per second.</param>
    /// <param name="ignored">Ids of world objects that the bullet passes through.</param>
    /// <param name="shooter">Notified when the bullet hits something or reaches its maximum range.</param>
    public static Bullet Fire(Pool bullets, Vector3 from, Ray lineOfFire, float speed, float range, HashSet<int> ignored, IShooter shooter)
    {
        var bullet = (Bullet)bullets.Next();
        (bullet.home, bullet.lineOfFire, bullet.speed, bullet.range) = (bullets, lineOfFire, speed, range);
        (bullet.ignored, bullet.shooter) = (ignored, shooter);
        bullet.Begin(from);
        return bullet;
    }

    protected override void Update()
    {
        if (hasEnded)
        {
            restTime += Time.Delta;
            if (restTime >= Trail.Lifetime && Particles.OrNull() is not { IsAlive: true })
                home.ReturnObject(this);
            return;
        }
        airTime += Time.Delta;
        if (airTime <= maxAirTime)
            Transform.Position = Vector3.Lerp(start, target, airTime / maxAirTime);
        else
            Hide();
        Advance(speed * Time.Delta);
    }

    void Begin(Vector3 from)
    {
        start = from;
        target = Shots.Find(lineOfFire, range, ignored, out var hit) ? hit.Point : lineOfFire.At(range);
        maxAirTime = Vector3.Distance(target, lineOfFire.Origin) / speed;
        (travelled, airTime, restTime, hasEnded) = (0, 0, 0, false);
        (Transform.Position, Transform.Rotation) = (start, Rotations.Look(start - target));
        Model.OrNull()?.Enabled = true;
        Trail.Emits = true;
        Trail.Clear();
        Particles.OrNull()?.Play();
    }

    void Advance(float way)
    {
        float from = MathF.Max(0, travelled - Overlap);
        way = MathF.Min(way, range - travelled);
        travelled += way;
        if (Shots.Find(new(lineOfFire.At(from), lineOfFire.Direction), travelled - from, ignored, out var hit))
        {
            End();
            shooter.OnHit(this, hit);
        }
        else if (travelled >= range)
        {
            End();
            shooter.OnOutOfRange(this);
        }
    }

    void End()
    {
        hasEnded = true;
        Transform.Position = target;
        Hide();
        Particles.OrNull()?.Stop();
    }

    void Hide()
    {
        Model.OrNull()?.Enabled = false;
        Trail.Emits = false;
    }
}

/// <summary>An item that fires bullets.</summary>
public interface IShooter
{
    /// <summary>Called when a bullet hits something solid.</summary>
    void OnHit(Bullet bullet, VoxelHit hit);

    /// <summary>Called when a bullet reaches its maximum range.</summary>
    void OnOutOfRange(Bullet bullet)
    {
    }
}
