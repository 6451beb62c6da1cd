using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>Rounds, teams, scores and what there is to collect.</summary>
public sealed class GameModesArea : GameArea
{
    public override void PostReset() => GamePointGainEffectManager.PostResetCleanup();
}
