/*
 * Puts a coin price on using an object. The base class reads the price from the settings, and the
 * coin manager supplies the player's balance and takes the payment after a successful use.
 */
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Using a thing costs coins.</summary>
public sealed class GameCoinLogic() : UseRequirement("gameCoinAmount", 0, ShowUseOption.UsingGameCoins)
{
    public override UseRequirementType Type => UseRequirementType.GameCoin;

    protected override bool IsMet => Coins.GameCoinAmount >= Value;

    static QBGameCoinManager Coins => QBGameControllerBase.Game.GameCoinManager;

    /// <summary>
    /// An affordable price yields CanAfford, not the base result, so the object still counts as
    /// priced and needs the button.
    /// </summary>
    public override UseGUIResult GetCanUseGUIResult() => IsSet && IsMet ? UseGUIResult.CanAfford : base.GetCanUseGUIResult();

    public override void PayUseCost() => Coins.Consume(Value);

    public override void DestroyRequirement()
    {
        base.DestroyRequirement();
        if (QBGameControllerBase.Game is not null)
            Coins.ReportPurchaseAmount(-Value);
    }

    /// <summary>
    /// Reports only the difference, so the reports add up to the current price: 10 changed to 25
    /// reports 15, and destruction then reports -25.
    /// </summary>
    protected override void OnChanged(int before) => Coins.ReportPurchaseAmount(Value - before);

    protected override SceneObject CreateLabel() => TemplatePool.Instance.GameCoinDisplayTemplate.Object;

    protected override void Show(SceneObject label) => label.Get<GameCoinDisplayObject>()!.SetAmount(Value);
}
