using Pavuro.Client.GameModes;
using Pavuro.Client.Session;

namespace Pavuro.Client.Goals;

/// <summary>Stands over a flag as soon as the player at this machine has the coins to take it, so that he finds it from afar.</summary>
public sealed class FlagBeam : Component
{
    /// <summary>Parts of it a second in which it comes and goes.</summary>
    const float Pace = 2;

    float shown;

    public required LineRenderer Beam { get; set; }

    /// <summary>The flag.</summary>
    internal QBFlag? Flag { get; set; }

    protected override void Update()
    {
        float wanted = Flag is { IsReachable: true } && CanBeBought(Flag) ? 1 : 0;
        if (shown == wanted)
            return;
        shown = Numbers.MoveTowards(shown, wanted, Pace * Time.Delta);
        Beam.Enabled = shown > 0;
        Beam.StartColor = Color.White.WithAlpha(shown);
    }

    static bool CanBeBought(QBFlag flag)
    {
        var (game, price) = (QBGameControllerBase.Game, FlagPrice.Of(flag));
        return price > 0 && game.GameCoinManager.GameCoinAmount >= price && FlagPrice.IsFor(QBGameControllerBase.LocalPlayer.Team, flag)
            && game.NetworkGameStateListener.CurrentGameState == QBGameStateType.Round;
    }
}
