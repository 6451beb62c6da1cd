using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Paces the logic that every client computes by itself. Once a second it lets them go on by a second; a joiner begins at
/// the present target and counts on from there like everybody else.
/// </summary>
sealed class LogicClockArea(Room room) : Area(room)
{
    const int Step = 1000;

    int nextStep = room.Time + Step;

    /// <summary>
    /// How far the clients may compute, in ms of logic time. No client has passed it, so what has to happen at the same
    /// logic frame everywhere is stamped with it.
    /// </summary>
    public int Target { get; private set; }

    public override void AddToSetup(Player joiner, ModeSetup setup) => setup.LogicTime = Target;

    public override void Update()
    {
        if (Room.Time - nextStep < 0)
            return;
        nextStep += Step;
        Target += Step;
        Room.ToAll(new LogicFrame());
    }

    public override void OnRoundStarting()
    {
        Target = 0;
        nextStep = Room.Time + Step;
    }
}
