using Pavuro.Cubes;

namespace Pavuro.Client.Items;

/// <summary>
/// A shot on its way. It hits what lies on the line from its owner's eyes; what is seen of it flies from the muzzle and arrives there at
/// the same time. Every client flies it.
/// </summary>
public sealed class Bullet : Component
{
    /// <summary>Steps begin so much before the last one's end: what stands exactly there is hit as well.</summary>
    const float Overlap = 0.01f;

    Pool home = null!;
    Ray lineOfFire;
    HashSet<int> ignored = [];
    IShooter shooter = null!;
    Vector3 start, target;
    float speed, range, travelled, airTime, longestAirTime, restTime;
    bool hasEnded;

    // The template fills these in.

    public Renderer? Model { get; set; }

    public required TrailRenderer Trail { get; set; }

    /// <summary>What it leaves behind, such as smoke.</summary>
    public ParticleSystem? Particles { get; set; }

    public Ray LineOfFire => lineOfFire;

    // It may outlive its gun and whoever held that: it keeps who fired it.

    /// <summary>The actor.</summary>
    public int Actor { get; set; }

    /// <summary>The player at this machine fired it.</summary>
    public bool IsLocal { get; set; }

    /// <summary>Where he stood.</summary>
    public Vector3 ActorPosition { get; set; }

    /// <param name="from">Where it is seen to begin.</param>
    /// <param name="speed">Units a second.</param>
    /// <param name="ignored">World objects that it flies through.</param>
    /// <param name="shooter">Hears how it ends.</param>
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
            if (restTime >= Trail.Lifetime && Particles.OrNone() is not { IsAlive: true })
                home.ReturnObject(this);
            return;
        }
        airTime += Time.Delta;
        if (airTime <= longestAirTime)
            Transform.Position = Vector3.Lerp(start, target, airTime / longestAirTime);
        else
            Hide();
        Advance(speed * Time.Delta);
    }

    void Begin(Vector3 from)
    {
        start = from;
        target = Shots.Find(lineOfFire, range, ignored, out var hit) ? hit.Point : lineOfFire.At(range);
        longestAirTime = Vector3.Distance(target, lineOfFire.Origin) / speed;
        (travelled, airTime, restTime, hasEnded) = (0, 0, 0, false);
        (Transform.Position, Transform.Rotation) = (start, Rotations.Look(start - target));
        Model.OrNone()?.Enabled = true;
        Trail.Emits = true;
        Trail.Clear();
        Particles.OrNone()?.Play();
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
        Particles.OrNone()?.Stop();
    }

    void Hide()
    {
        Model.OrNone()?.Enabled = false;
        Trail.Emits = false;
    }
}

/// <summary>Whoever fires bullets.</summary>
public interface IShooter
{
    /// <summary>One of them has hit something solid.</summary>
    void OnHit(Bullet bullet, VoxelHit hit);

    /// <summary>One has come to the end of its way.</summary>
    void OnOutOfRange(Bullet bullet)
    {
    }
}
