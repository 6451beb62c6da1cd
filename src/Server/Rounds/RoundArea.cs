using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>The state of the round. Without one running, nothing in the world can be set off.</summary>
sealed class RoundArea(Room room) : Area(room)
{
    // A world without a clock of its own plays on.
    const int Endless = 24 * 60 * 60 * 1000;

    static readonly byte[] noStatistics = [0, 0, 0, 0];

    readonly int startedAt = room.Time;

    public override void AddToSetup(Player joiner, ParameterTable setup)
    {
        if (Room.Mode == QBGameMode.CharacterEditor)
            return;
        setup.Add(Param.RoundState, (int)QBGameStateType.Round);
        setup.Add(Param.StartTime, startedAt);
        setup.Add(Param.Duration, Endless);
        setup.Add(Param.Statistics, noStatistics);
    }
}
