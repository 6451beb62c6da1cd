using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;

namespace Pavuro.Client.Ranks;

/// <summary>Seen over the world as long as the player has more of something.</summary>
public sealed class BoostMeter : GameMeterBase
{
    /// <summary>Without one it stands for all of them.</summary>
    public BoostType? Type { get; set; }

    protected override bool IsWanted
    {
        get
        {
            var boosts = QBGameControllerBase.LocalPlayer.BoostController;
            return Type is { } type ? boosts.IsBoostActive(type) : boosts.GetActiveBoosts().Count > 0;
        }
    }

    protected override void UpdateValue()
    {
    }
}
