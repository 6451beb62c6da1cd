using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The state of the round. Without one running, nothing in the world can be set off.</summary>
sealed class RoundArea(Room room) : Area(room)
{
    // A world without a clock of its own plays on.
    const int Endless = 24 * 60 * 60 * 1000;

    static readonly byte[] noStatistics = [0, 0, 0, 0];

    int startedAt = room.Time;

    public override void AddToSetup(Player joiner, ModeSetup setup)
    {
        if (Room.Mode == QBGameMode.CharacterEditor)
            return;
        (setup.RoundState, setup.RoundStart, setup.RoundDuration) = (QBGameStateType.Round, startedAt, Endless);
        setup.Statistics = noStatistics;
    }

    public override void Update()
    {
        if (Room.Time - startedAt >= Endless)
            Room.StartRound();
    }

    public override void OnRoundStarting()
    {
        startedAt = Room.Time;
        Room.ToAll(new GameStateChanged(QBGameStateType.Round, startedAt, Endless));
    }
}
