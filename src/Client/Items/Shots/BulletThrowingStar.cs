using Pavuro.Cubes;

namespace Pavuro.Client.Items;

/// <summary>A thrown star. It spins, flies straight and then falls. It sticks in walls for a while.</summary>
public sealed class BulletThrowingStar : Component
{
    /// <summary>Seconds that the star sticks in a wall.</summary>
    const float StuckSeconds = 3.5f;

    /// <summary>Distance from the target within which nothing counts as an obstacle.</summary>
    const float Clearance = 0.3f;

    Pool home = null!;
    Ray lineOfFire;
    HashSet<int> ignored = [];
    Action<VoxelHit, Ray>? onHit;
    Vector3 velocity;
    float travelled, restTime, restSeconds;
    bool isFlying;

    /// <summary>Its material must support fading.</summary>
    public required Renderer Model { get; set; }

    public required TrailRenderer Trail { get; set; }

    public required AudioSource Whirr { get; set; }

    /// <summary>Distance in units that the star flies straight, and then falling.</summary>
    public float StraightRange { get; set; } = 50;

    public float FallRange { get; set; } = 50;

    /// <summary>Downward acceleration after the straight part, in units per second squared.</summary>
    public float Fall { get; set; } = 60;

    /// <summary>In degrees per second.</summary>
    public float Spin { get; set; } = 1800;

    /// <param name="from">Position of the throwing hand. The star flies to what is on the line of fire.</param>
    public static void Throw(Pool stars, Vector3 from, Ray lineOfFire, float speed, HashSet<int> ignored, Action<VoxelHit, Ray> onHit)
    {
        var star = (BulletThrowingStar)stars.Next();
        (star.home, star.lineOfFire, star.ignored, star.onHit) = (stars, lineOfFire, ignored, onHit);
        star.Begin(from, speed);
    }

    protected override void Update()
    {
        if (isFlying)
        {
            Fly(Time.Delta);
            return;
        }
        restTime += Time.Delta;
        Model.Material.Color = Color.White.WithAlpha(MathF.Max(0, 1 - restTime / restSeconds));
        if (restTime >= restSeconds)
            home.ReturnObject(this);
    }

    void Begin(Vector3 from, float speed)
    {
        var target = Shots.Find(lineOfFire, StraightRange, ignored, out var hit) ? hit.Point : lineOfFire.At(StraightRange);
        // If an edge blocks the path from the hand, but not the line of sight, the star starts at the eyes.
        var way = target - from;
        if (Shots.Find(new(from, Vectors.Normalize(way)), MathF.Max(0, way.Length() - Clearance), ignored, out _))
            from = lineOfFire.Origin;
        (velocity, travelled, restTime, isFlying) = (Vectors.Normalize(target - from) * speed, 0, 0, true);
        (Transform.Position, Transform.Rotation) = (from, Rotations.Look(velocity));
        Model.Material.Color = Color.White;
        Trail.Emits = true;
        Trail.Clear();
        Whirr.Play();
    }

    void Fly(float seconds)
    {
        if (travelled > StraightRange)
            velocity.Y -= Fall * seconds;
        var step = velocity * seconds;
        float way = step.Length();
        travelled += way;
        if (Shots.Find(new(Transform.Position, step / way), way, ignored, out var hit))
        {
            Transform.Position = hit.Point;
            // The star disappears in targets that can take damage.
            Rest(Shots.FindTarget(hit.WoId) is null ? StuckSeconds : 0);
            onHit!(hit, lineOfFire);
            return;
        }
        Transform.Position += step;
        Transform.Rotate(Vector3.UnitY, Spin * seconds);
        if (travelled > StraightRange + FallRange)
            Rest(0);
    }

    void Rest(float seconds)
    {
        (isFlying, restSeconds) = (false, MathF.Max(seconds, Trail.Lifetime));
        Trail.Emits = false;
        Whirr.Stop();
    }
}
