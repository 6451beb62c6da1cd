using System.Numerics;

namespace Pavuro.Server;

/// <summary>
/// How far an avatar or vehicle can have moved. Every movement takes time at the maximum speed, and unused time is saved. Whatever throws
/// players lets them fly some meters farther. Times are in ms of the room's time, speeds in meters per second.
/// </summary>
sealed class MovementBudget(int now)
{
    /// <summary>In ms. Messages arrive in bursts, so this much movement may arrive at the same time.</summary>
    public const int MaxSaved = 3000;

    /// <summary>In ms. Clients report the positions of moving players more often.</summary>
    public const int ReportInterval = 500;

    /// <summary>In ms. Players who land lower or jump on fly longer, and their last positions may arrive late.</summary>
    const int MaxDelay = 6000;

    /// <summary>In meters per second. Players who are pushed several times are soon out of range.</summary>
    const float MaxPushed = 300;

    /// <summary>The part of <see cref="Fallen"/> that friction uses up each second.</summary>
    const float Friction = 0.2f;

    /// <summary>The saved time, and the time until an object that was thrown up has landed, in ms.</summary>
    float saved = MaxSaved, airborne;

    /// <summary>How many meters farther than by itself the object can still fly, and how fast pushes have made it.</summary>
    float flight, pushed;

    int updated = now;

    /// <summary>Whether something may have thrown the object, and it may still be flying.</summary>
    public bool IsThrown => airborne > 0;

    /// <summary>How many meters the object has recently fallen or slid down, which makes it faster.</summary>
    public float Fallen { get; set; }

    /// <summary>Saves the time since the last call.</summary>
    /// <param name="isCounted">Whether the object could move during that time.</param>
    /// <param name="isInterrupted">
    /// Whether nothing arrives from the client. Everything that the player does meanwhile arrives together, so there is no maximum.
    /// </param>
    public void Pass(int now, bool isCounted = true, bool isInterrupted = false)
    {
        int passed = now - updated;
        updated = now;
        Fallen *= MathF.Max(0, 1 - Friction * passed / 1000);
        airborne -= passed;
        if (airborne < -MaxDelay)
            flight = pushed = 0;
        // Players who jump whenever they land keep the speed of a push.
        flight = MathF.Max(flight, MathF.Min(flight + pushed * passed / 1000, pushed * MaxSaved / 1000));
        if (isCounted)
            saved = isInterrupted ? saved + passed : MathF.Min(saved + passed, MathF.Max(saved - passed, MaxSaved));
    }

    /// <summary>Called when something near the object may throw it, which can happen again after it has landed.</summary>
    public void MayFly(Flight possible)
    {
        // It may also have landed and flown again since the last report.
        if (!IsThrown && possible.Distance > flight)
            (flight, airborne) = (possible.Distance + possible.Speed * MathF.Min(-airborne, ReportInterval) / 1000, possible.Duration);
    }

    /// <summary>Called when something has thrown the object, possibly during a flight. Repeating it carries the object no farther.</summary>
    public void Fly(Flight next) => (flight, airborne) = (MathF.Max(flight, next.Distance), MathF.Max(airborne, next.Duration));

    /// <summary>Called when a hit has pushed the object. Several pushes add up until it has slowed down.</summary>
    public void Push(Flight more)
    {
        (flight, airborne) = (flight + more.Distance, MathF.Max(airborne, more.Duration));
        pushed = MathF.Min(pushed + more.Speed, MaxPushed);
    }

    /// <summary>
    /// Called when the object's own maximum speed may have changed. Players who jump on keep the speed of an effect that has ended, but the
    /// next effect doesn't add to it.
    /// </summary>
    /// <param name="lost">How much slower the object is now.</param>
    public void Keep(float lost)
    {
        pushed = Math.Clamp(pushed + lost, 0, MaxPushed);
        // In the saved time, it may have been as fast as before.
        if (lost > 0)
            (flight, airborne) = (MathF.Max(flight, lost * saved / 1000), MathF.Max(airborne, 0));
    }

    /// <summary>Whether the object can have completed a movement by now.</summary>
    public bool Allows(Vector3 movement, MaxSpeed speed) => speed.LengthOf(movement) <= speed.Run * saved / 1000 + flight;

    /// <summary>
    /// Moves the object towards a reported position, and returns the completed part of that movement, up to 1. Saved time and flights are
    /// for positions that arrive late. If they don't suffice, the object only follows at its maximum speed.
    /// </summary>
    public float Move(Vector3 movement, MaxSpeed speed)
    {
        bool isPossible = Allows(movement, speed);
        float length = speed.LengthOf(movement);
        // Objects that are always fast must keep some time for late positions, too.
        float flown = isPossible ? Math.Clamp(length - speed.Run * (saved - MaxSaved / 2) / 1000, 0, flight) : 0;
        float run = isPossible ? length - flown : MathF.Min(length, speed.Run * MathF.Min(saved, ReportInterval) / 1000);
        float part = isPossible ? 1 : run / length;
        saved = MathF.Max(0, saved - 1000 * run / speed.Run);
        flight -= flown;
        // It hasn't slowed down yet.
        if (saved < MaxSaved - ReportInterval)
            airborne = MathF.Max(airborne, 0);
        Fallen = MathF.Max(0, Fallen - part * movement.Y);
        return part;
    }
}

/// <summary>How fast something throws an object, and for how many ms it can fly.</summary>
readonly record struct Flight(float Speed, int Duration)
{
    /// <summary>In meters. Real flights are half as long at most, because half of the speed is needed to stay in the air.</summary>
    public float Distance => Speed * Duration / 1000;
}

/// <summary>The maximum speed of an avatar or vehicle without anything that throws it, in meters per second.</summary>
/// <param name="Rise">The vertical speed. Falling is free, because it is fast and no way to win.</param>
readonly record struct MaxSpeed(float Run, float Rise)
{
    /// <summary>How far the object could have run in the time that a movement takes.</summary>
    public float LengthOf(Vector3 movement) =>
        MathF.Max(new Vector2(movement.X, movement.Z).Length(), movement.Y * Run / Rise);
}
