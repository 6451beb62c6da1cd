using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// Many small textures that appear, fly and fade. Everything can be changed while it runs, but existing particles keep their initial
/// values.
/// </summary>
public sealed class ParticleSystem : DynamicRenderer
{
    const float MaxStep = 0.05f;

    static readonly List<ParticleSystem> all = [], below = [];

    readonly Random random = new();
    Particle[] particles = new Particle[32];
    float debt;
    bool emitting;

    /// <summary>
    /// The position in the previous step. Null before the first step, because the object may still be moved after it was activated.
    /// </summary>
    Vector3? lastPosition;

    Bounds bounds;

    static ParticleSystem() => Loop.ParticleStep += StepAll;

    /// <summary>Seconds during which it emits particles. A loop then starts again.</summary>
    public float Duration { get; set; } = 5;

    public bool Loops { get; set; } = true;

    public bool PlaysOnStart { get; set; } = true;

    /// <summary>Whether it looks as if it had been running for a while when it becomes active.</summary>
    public bool StartsPrewarmed { get; set; }

    /// <summary>Whether new particles appear. If not, existing particles and the clock continue.</summary>
    public bool Emits { get; set; } = true;

    /// <summary>Particles per second.</summary>
    public float Rate { get; set; } = 10;

    public Burst[] Bursts { get; set; } = [];

    public int MaxParticles { get; set; } = 1000;

    public RandomRange Lifetime { get; set; } = 1;

    public RandomRange Speed { get; set; } = 1;

    public RandomRange Size { get; set; } = 1;

    /// <summary>In degrees.</summary>
    public RandomRange Turn { get; set; }

    /// <summary>In degrees per second.</summary>
    public RandomRange TurnSpeed { get; set; }

    /// <summary>Factors for the initial values of new particles.</summary>
    public float RateFactor { get; set; } = 1;

    public float LifetimeFactor { get; set; } = 1;

    public float SpeedFactor { get; set; } = 1;

    public float SizeFactor { get; set; } = 1;

    public Color StartColor { get; set; } = Color.White;

    public EmitterShape Shape { get; set; }

    /// <summary>Of the disk, sphere or ring.</summary>
    public float Radius { get; set; }

    public Vector3 BoxSize { get; set; }

    /// <summary>The emitter's axis, in the object's local space.</summary>
    public Vector3 Direction { get; set; } = Vector3.UnitZ;

    /// <summary>The angle in degrees between the axis and the outermost particles of a cone.</summary>
    public float Angle { get; set; }

    /// <summary>From 0 (the shape's own directions) to 1 (any direction).</summary>
    public float RandomDirection { get; set; }

    /// <summary>Whether particles move with the object.</summary>
    public bool IsLocal { get; set; }

    /// <summary>In units per second squared, downward in the world.</summary>
    public float Gravity { get; set; }

    /// <summary>The fraction of the speed that is lost per second, for small values.</summary>
    public float Drag { get; set; }

    /// <summary>The acceleration along the object's own axes over a particle's life (0 to 1), in units per second squared.</summary>
    public Curve? ForceX { get; set; }

    public Curve? ForceY { get; set; }

    public Curve? ForceZ { get; set; }

    /// <summary>Factors over a particle's life (0 to 1).</summary>
    public Curve? SizeOverLife { get; set; }

    public Curve? AlphaOverLife { get; set; }

    /// <summary>The factor for the initial color that is reached at the end of a particle's life.</summary>
    public Color EndTint { get; set; } = Color.White;

    public ParticleFacing Facing { get; set; }

    /// <summary>The length divided by the width, for particles that face their flight.</summary>
    public float Stretch { get; set; } = 3;

    /// <summary>Particles are removed when they pass below the ground of one of these objects. Its y axis points up.</summary>
    public SceneObject[] Planes { get; set; } = [];

    /// <summary>Seconds since the start of the current loop. Without looping, stays at the duration after the end.</summary>
    public float Time { get; set; }

    public int Count { get; private set; }

    public bool IsPlaying { get; private set; }

    /// <summary>Whether there are particles, or more will appear.</summary>
    public bool IsAlive => Count > 0 || IsPlaying && emitting;

    public override Bounds Bounds => Count > 0 ? bounds : new(Transform.Position, default);

    internal override bool IsEmpty => Count == 0;

    internal ReadOnlySpan<Particle> Particles => particles.AsSpan(0, Count);

    public void Play(bool withChildren = true)
    {
        if (!IsPlaying || !emitting)
        {
            if (!IsPlaying || !Loops)
                Time = debt = 0;
            IsPlaying = emitting = true;
            lastPosition = null;
        }
        if (withChildren)
            ForChildren(static child => child.Play(false));
    }

    /// <summary>Stops emitting. Existing particles live on.</summary>
    public void Stop(bool withChildren = true)
    {
        IsPlaying = emitting = false;
        Time = 0;
        if (withChildren)
            ForChildren(static child => child.Stop(false));
    }

    public void Clear(bool withChildren = true)
    {
        Count = 0;
        if (withChildren)
            ForChildren(static child => child.Clear(false));
    }

    /// <summary>Restarts and immediately simulates the given number of seconds.</summary>
    public void Simulate(float seconds, bool withChildren = true)
    {
        Clear(false);
        Stop(false);
        Play(false);
        for (float left = seconds; left > 0; left -= MaxStep)
            Step(MathF.Min(left, MaxStep));
        if (withChildren)
            foreach (var child in Object.GetAllBelow<ParticleSystem>())
                if (!ReferenceEquals(child, this))
                    child.Simulate(seconds, false);
    }

    /// <summary>Immediately emits the given number of particles, as far as the maximum allows.</summary>
    public void Emit(int count)
    {
        for (int i = 0; i < count; i++)
            Emit(0, Transform.Position);
        Measure();
    }

    public void Emit(in Particle particle)
    {
        Add(particle);
        Measure();
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        all.Add(this);
        lastPosition = null;
        if (!PlaysOnStart)
            return;
        Clear(false);
        IsPlaying = false;
        if (StartsPrewarmed && Emits)
            Simulate(Lifetime.Max * LifetimeFactor, withChildren: false);
        else
            Play(false);
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        all.Remove(this);
        Clear(false);
        IsPlaying = emitting = false;
    }

    protected internal override void Fill(Camera camera, QuadBuffer quads)
    {
        if (Facing == ParticleFacing.Cube)
        {
            FillCubes(camera.Transform.Position, quads);
            return;
        }
        var corners = quads.Add(Count);
        var view = camera.Transform;
        Vector3 right = view.Right, up = view.Up, eye = view.Position;
        ref readonly var toWorld = ref Transform.LocalToWorld;
        for (int i = 0; i < Count; i++)
        {
            ref readonly var particle = ref particles[i];
            float life = particle.Age / particle.Lifetime;
            float half = particle.Size * 0.5f * (SizeOverLife?.Evaluate(life) ?? 1);
            var place = IsLocal ? Vector3.Transform(particle.Position, toWorld) : particle.Position;
            var (x, y) = (right, up);
            if (Facing == ParticleFacing.Ground)
                (x, y) = (Vector3.UnitX, Vector3.UnitZ);
            if (Facing == ParticleFacing.Flight)
            {
                var flight = IsLocal ? Vector3.TransformNormal(particle.Velocity, toWorld) : particle.Velocity;
                if (flight.LengthSquared() > 1e-8f)
                {
                    y = Vector3.Normalize(flight);
                    x = Vectors.Normalize(Vector3.Cross(y, place - eye));
                    y *= Stretch;
                }
            }
            else if (particle.Turn != 0)
            {
                var (sin, cos) = MathF.SinCos(particle.Turn * (MathF.PI / 180));
                (x, y) = (x * cos + y * sin, y * cos - x * sin);
            }
            x *= half;
            y *= half;
            uint bytes = ColorOf(particle, life).ToBytes();
            corners[i * 4] = new(place - x - y, new(0, 0), bytes);
            corners[i * 4 + 1] = new(place - x + y, new(0, 1), bytes);
            corners[i * 4 + 2] = new(place + x + y, new(1, 1), bytes);
            corners[i * 4 + 3] = new(place + x - y, new(1, 0), bytes);
        }
    }

    /// <summary>Draws the three sides of each cube that face the camera.</summary>
    void FillCubes(Vector3 eye, QuadBuffer quads)
    {
        const float Shade = 0.62f;
        var corners = quads.Add(Count * 3);
        ref readonly var toWorld = ref Transform.LocalToWorld;
        for (int i = 0; i < Count; i++)
        {
            ref readonly var particle = ref particles[i];
            float life = particle.Age / particle.Lifetime;
            float half = particle.Size * 0.5f * (SizeOverLife?.Evaluate(life) ?? 1);
            var place = IsLocal ? Vector3.Transform(particle.Position, toWorld) : particle.Position;
            var color = ColorOf(particle, life);
            // Each cube tumbles around its own axis.
            var (sin, cos) = MathF.SinCos(particle.TurnSpeed);
            var turn = Matrix4x4.CreateFromAxisAngle(Vector3.Normalize(new(sin, 0.6f, cos)), particle.Turn * (MathF.PI / 180));
            for (int side = 0; side < 3; side++)
            {
                var outward = turn.GetRow(side).AsVector3();
                if (Vector3.Dot(outward, eye - place) < 0)
                    outward = -outward;
                Vector3 x = turn.GetRow((side + 1) % 3).AsVector3() * half, y = turn.GetRow((side + 2) % 3).AsVector3() * half,
                    middle = place + outward * half;
                float light = Shade + (1 - Shade) * (outward.Y * 0.5f + 0.5f);
                uint bytes = new Color(color.R * light, color.G * light, color.B * light, color.A).ToBytes();
                int first = (i * 3 + side) * 4;
                corners[first] = new(middle - x - y, new(0, 0), bytes);
                corners[first + 1] = new(middle - x + y, new(0, 1), bytes);
                corners[first + 2] = new(middle + x + y, new(1, 1), bytes);
                corners[first + 3] = new(middle + x - y, new(1, 0), bytes);
            }
        }
    }

    Color ColorOf(in Particle particle, float life)
    {
        var color = particle.Color * Color.Lerp(Color.White, EndTint, life);
        return AlphaOverLife is { } alpha ? color.WithAlpha(color.A * alpha.Evaluate(life)) : color;
    }

    static void StepAll()
    {
        float seconds = Engine.Time.Delta;
        if (seconds <= 0)
            return;
        foreach (var system in all)
            system.Step(seconds);
    }

    void Step(float seconds)
    {
        if (!IsPlaying && Count == 0)
            return;
        Move(seconds);
        if (IsPlaying)
            Advance(seconds);
        lastPosition = Transform.Position;
        Measure();
    }

    void Advance(float seconds)
    {
        float duration = MathF.Max(Duration, 0.01f);
        while (true)
        {
            float left = MathF.Max(0, duration - Time);
            if (emitting && Emits)
                EmitDuring(MathF.Min(seconds, left), seconds);
            if (seconds < left)
            {
                Time += seconds;
                return;
            }
            seconds -= left;
            if (!Loops)
            {
                Time = duration;
                emitting = false;
                IsPlaying = Count > 0;
                return;
            }
            Time = 0;
        }
    }

    void EmitDuring(float seconds, float ago)
    {
        float end = Time + seconds;
        foreach (var burst in Bursts)
            if (burst.Time >= Time && burst.Time < end)
                for (int i = random.Next(burst.Min, Math.Max(burst.Min, burst.Max) + 1); i > 0; i--)
                    Emit(0, Transform.Position);
        debt += Rate * RateFactor * seconds;
        int due = (int)debt;
        debt -= due;
        // Spread new particles evenly over the step and over the emitter's path, so that a fast emitter leaves no clumps.
        for (int i = 0; i < due; i++)
        {
            float back = (i + 0.5f) / due;
            Emit(ago - seconds + back * seconds, Vector3.Lerp(Transform.Position, lastPosition ?? Transform.Position, back));
        }
    }

    void Emit(float age, Vector3 origin)
    {
        var (offset, direction) = Origin();
        var particle = new Particle
        {
            Lifetime = Lifetime.Pick(random) * LifetimeFactor,
            Size = Size.Pick(random) * SizeFactor,
            Turn = Turn.Pick(random),
            TurnSpeed = TurnSpeed.Pick(random),
            Color = StartColor,
        };
        direction *= Speed.Pick(random) * SpeedFactor;
        if (IsLocal)
            (particle.Position, particle.Velocity) = (offset, direction);
        else
            (particle.Position, particle.Velocity) = (origin + Transform.VectorToWorld(offset), Transform.DirectionToWorld(direction));
        particle.Position += particle.Velocity * age;
        particle.Age = age;
        Add(particle);
    }

    void Add(in Particle particle)
    {
        if (Count >= MaxParticles || !(particle.Lifetime > 0))
            return;
        if (Count == particles.Length)
            Array.Resize(ref particles, Count * 2);
        particles[Count++] = particle;
    }

    (Vector3 Offset, Vector3 Direction) Origin()
    {
        var axis = Vectors.Normalize(Direction);
        Vector3 offset = default, direction = axis;
        if (Shape == EmitterShape.Ball)
        {
            direction = Anywhere();
            offset = direction * (Radius * MathF.Cbrt(random.NextSingle()));
        }
        else if (Shape == EmitterShape.Box)
        {
            offset = new Vector3(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * BoxSize;
        }
        else
        {
            float around = random.NextSingle() * MathF.Tau;
            var outward = Vector3.Transform(new(MathF.Cos(around), MathF.Sin(around), 0), Rotations.FromTo(Vector3.UnitZ, axis));
            if (Shape == EmitterShape.Ring)
            {
                offset = outward * Radius;
                direction = outward;
            }
            else
            {
                // The farther out on the disk, the larger the angle.
                float share = MathF.Sqrt(random.NextSingle());
                var (sin, cos) = MathF.SinCos(Angle * share * (MathF.PI / 180));
                offset = outward * (Radius * share);
                direction = axis * cos + outward * sin;
            }
        }
        if (RandomDirection > 0)
            direction = Vectors.Normalize(Vectors.Lerp(direction, Anywhere(), RandomDirection));
        return (offset, direction);
    }

    Vector3 Anywhere()
    {
        float height = random.NextSingle() * 2 - 1, around = random.NextSingle() * MathF.Tau, width = MathF.Sqrt(1 - height * height);
        return new(width * MathF.Cos(around), height, width * MathF.Sin(around));
    }

    void Move(float seconds)
    {
        var down = new Vector3(0, -Gravity * seconds, 0);
        if (IsLocal)
            down = Transform.DirectionToLocal(down);
        float kept = MathF.Exp(-Drag * seconds);
        bool isPushed = ForceX is not null || ForceY is not null || ForceZ is not null;
        int alive = 0;
        for (int i = 0; i < Count; i++)
        {
            var particle = particles[i];
            particle.Age += seconds;
            if (particle.Age >= particle.Lifetime)
                continue;
            if (isPushed)
            {
                float life = particle.Age / particle.Lifetime;
                var push = new Vector3(ForceX?.Evaluate(life) ?? 0, ForceY?.Evaluate(life) ?? 0, ForceZ?.Evaluate(life) ?? 0) * seconds;
                particle.Velocity += IsLocal ? push : Transform.DirectionToWorld(push);
            }
            particle.Velocity = (particle.Velocity + down) * kept;
            particle.Position += particle.Velocity * seconds;
            particle.Turn += particle.TurnSpeed * seconds;
            if (Planes.Length == 0 || !IsBelowAPlane(particle.Position))
                particles[alive++] = particle;
        }
        Count = alive;
    }

    bool IsBelowAPlane(Vector3 position)
    {
        if (IsLocal)
            position = Transform.ToWorld(position);
        foreach (var plane in Planes)
            if (plane != null && Vector3.Dot(position - plane.Transform.Position, plane.Transform.Up) < 0)
                return true;
        return false;
    }

    void Measure()
    {
        if (Count == 0)
            return;
        Vector3 min = particles[0].Position, max = min;
        float largest = 0;
        for (int i = 0; i < Count; i++)
        {
            min = Vector3.Min(min, particles[i].Position);
            max = Vector3.Max(max, particles[i].Position);
            largest = MathF.Max(largest, particles[i].Size);
        }
        bounds = Bounds.FromMinMax(min, max);
        if (IsLocal)
            bounds = bounds.Transform(Transform.LocalToWorld);
        bounds.Expand(largest * (Facing == ParticleFacing.Flight ? MathF.Max(1, Stretch) : 1.5f));
    }

    void ForChildren(Action<ParticleSystem> call)
    {
        below.Clear();
        Object.CollectBelow(below);
        foreach (var child in below)
            if (!ReferenceEquals(child, this))
                call(child);
    }
}
