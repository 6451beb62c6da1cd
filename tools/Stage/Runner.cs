using System.Collections;
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Physics;
using Pavuro.Engine;

namespace Pavuro.Stage;

/// <summary>Moves the player to positions with keys and mouse: runs, jumps, bounces, and waits for moving platforms.</summary>
sealed class Runner(QBAvatarLocal avatar)
{
    /// <summary>Meters per second: running speed, and the target speed for jumps.</summary>
    const float MaxSpeed = 8, Calm = 5;

    /// <summary>Maximum jump distance in meters where there is no path.</summary>
    const int MaxJump = 7;

    readonly Pathfinder finder = new(avatar.WorldIDsRecursive());

    Vector3 Feet => Motor.Controller.Transform.Position;

    AvatarMotor Motor => avatar.RigidBody;

    /// <param name="isEnough">Returns true when the player can stop earlier.</param>
    internal IEnumerator GoTo(Vector3 goal, Func<bool> isEnough)
    {
        Hold();
        yield return finder.Find(Feet, goal);
        yield return Follow(isEnough);
        if (IsAt(finder.Way[^1].Point, 1.5f))
            yield return Strive(goal, isEnough);
        Hold();
    }

    IEnumerator Follow(Func<bool> isEnough)
    {
        const double Timeout = 2;
        var way = finder.Way;
        for (int i = 1; i < way.Count; i++)
        {
            var (point, isLeap) = way[i];
            bool isLast = i + 1 == way.Count, isBeforeLeap = !isLast && way[i + 1].IsLeap;
            if (isLeap)
                // Aims away from edges, because landings aren't exact.
                yield return Leap(new(isLast || isBeforeLeap ? point : way[i + 1].Point));
            // Jumps a little before the edge.
            float reach = isLeap ? 2 : isBeforeLeap ? 1.5f : 0.8f;
            for (double start = Time.Fixed; !IsAt(point, reach);)
            {
                if (!RandomPlaySteps.IsPlaying || isEnough() || Time.Fixed - start > Timeout)
                    yield break;
                RunTo(point, isLast);
                yield return null;
            }
        }
    }

    /// <summary>Where there is no path, tries whether the ground throws the player up, or waits for something to jump onto.</summary>
    IEnumerator Strive(Vector3 goal, Func<bool> isEnough)
    {
        const double Timeout = 15;
        if (finder.Spring is { } spring && FindRim(goal) is { } rim)
            yield return Bounce(spring, rim);
        for (double start = Time.Fixed; RandomPlaySteps.IsPlaying && !IsAt(goal, 0.7f) && !isEnough() && Time.Fixed - start < Timeout;)
        {
            if (finder.Feel(Feet + Toward(goal, 0) * 1.5f) is { } ground && MathF.Abs(ground.Point.Y - Feet.Y) < 1)
                RunTo(goal, isLast: true);
            else if (FindLanding(goal) is { } landing)
                yield return Leap(landing);
            else
                Hold();
            yield return null;
        }
    }

    /// <summary>Finds the start of the ground around a position, from the direction of the player.</summary>
    Ground? FindRim(Vector3 goal)
    {
        var back = -Toward(goal, 0);
        Ground? rim = null;
        for (int meters = 0; meters < 12 && finder.Feel(goal + meters * back) is { } ground
            && MathF.Abs(ground.Point.Y - goal.Y) < 1; meters++)
            rim = finder.Feel(goal + (meters - 2) * back);
        return rim;
    }

    /// <summary>Finds ground to jump onto that is closer to the position, straight ahead or to the side.</summary>
    Ground? FindLanding(Vector3 goal)
    {
        for (int degrees = 0; degrees <= 60; degrees += 20)
            foreach (int side in (ReadOnlySpan<int>)[1, -1])
                for (int meters = 2; meters <= MaxJump; meters++)
                    // Not directly on an edge.
                    if (finder.Feel(Feet + Toward(goal, side * degrees) * meters) is not null
                        && finder.Feel(Feet + Toward(goal, side * degrees) * (meters + 1)) is { } there)
                        return there;
        return null;
    }

    /// <summary>The horizontal direction to a position, rotated by the given degrees.</summary>
    Vector3 Toward(Vector3 place, float degrees) =>
        Vector3.Transform(Vectors.Normalize((place - Feet) with { Y = 0 }), Quaternion.CreateFromAxisAngle(Vector3.UnitY,
            degrees * (MathF.PI / 180)));

    float Away(Vector3 point) => ((point - Feet) with { Y = 0 }).Length();

    bool IsAt(Vector3 point, float reach) => Away(point) < reach && MathF.Abs(point.Y - Feet.Y) < (Motor.Grounded ? 1.5f : 6);

    void RunTo(Vector3 point, bool isLast)
    {
        const float Brake = 4;
        // Aims for more than the maximum speed, so that the key stays pressed.
        Steer(point, Toward(point, 0) * (isLast ? MathF.Min(MaxSpeed + 2, Brake * Away(point)) : MaxSpeed + 2));
    }

    IEnumerator Leap(Ground landing)
    {
        for (double start = Time.Fixed; RandomPlaySteps.IsPlaying && Motor.Grounded && Time.Fixed - start < 0.5;)
        {
            Steer(landing.Now, Toward(landing.Now, 0) * MaxSpeed, jumps: true);
            yield return null;
        }
        for (; RandomPlaySteps.IsPlaying && !Motor.Grounded;)
        {
            // Holding the key at the landing doesn't jump again. Swimmers hold it until they reach the height of the target.
            Glide(landing.Now, isRising: Motor.WaterProximity > 0
                ? Feet.Y < landing.Now.Y
                : Motor.Velocity.Y > 0 && Away(landing.Now) > Calm * TimeTo(landing.Now.Y));
            yield return null;
        }
    }

    /// <summary>Bounces higher and higher, until the player lands on a position above.</summary>
    IEnumerator Bounce(Vector3 spring, Ground rim)
    {
        const float Brisk = 7;
        const double Timeout = 15;
        for (double start = Time.Fixed; RandomPlaySteps.IsPlaying && Brisk * TimeTo(rim.Point.Y) < Away(rim.Point)
            && Time.Fixed - start < Timeout;)
        {
            Glide(spring, isRising: true);
            yield return null;
        }
        yield return Leap(rim);
    }

    /// <summary>Steers in the air toward a landing position.</summary>
    void Glide(Vector3 point, bool isRising)
    {
        var way = ((point - Feet) with { Y = 0 }) / MathF.Max(TimeTo(point.Y), 0.2f);
        Steer(point, way.Length() > MaxSpeed ? Vectors.Normalize(way) * MaxSpeed : way, isRising);
    }

    /// <summary>Looks at a position, and reaches a velocity with the keys for all four directions.</summary>
    void Steer(Vector3 point, Vector3 velocity, bool jumps = false)
    {
        const float Slack = 0.5f;
        // Looks slightly down.
        RandomPlaySteps.TurnTo(Toward(point, 0) - 0.18f * Vector3.UnitY);
        var eyes = Camera.Main!.Transform;
        var change = velocity - Motor.Velocity;
        float ahead = Vector3.Dot(change, Vectors.Normalize(eyes.Forward with { Y = 0 })), right = Vector3.Dot(change, eyes.Right);
        Hold(ahead > Slack, ahead < -Slack, right < -Slack, right > Slack, jumps);
    }

    /// <summary>Seconds until the player falls to the given height. 0 if the height can't be reached.</summary>
    float TimeTo(float height)
    {
        float speed = Motor.Velocity.Y, left = speed * speed + 2 * QBPhysics.Gravity * (Feet.Y - height);
        return left > 0 ? MathF.Max(0, speed + MathF.Sqrt(left)) / QBPhysics.Gravity : 0;
    }

    static void Hold(bool ahead = false, bool back = false, bool left = false, bool right = false, bool jump = false)
    {
        foreach (var (key, isDown) in (ReadOnlySpan<(Key, bool)>)[(Key.W, ahead), (Key.S, back), (Key.A, left), (Key.D, right),
            (Key.Space, jump)])
            if (Input.IsHeld(key) != isDown)
                StageSteps.Hands.Press(key, isDown);
    }
}
