using Pavuro.Client.Session;

namespace Pavuro.Client.Progression;

/// <summary>Shows the player's gold. Changes are animated.</summary>
public sealed class PlayerCurrentGoldAmountTracker : Component
{
    const float Seconds = 0.6f;

    int? shown;
    int start, goal, taken;
    float passed = 1;

    public required Text GoldText { get; set; }

    /// <summary>This gold was already in the account before the player collected it, but its animation only starts then.</summary>
    static int Taken => QBGameControllerBase.GameOrNull?.LevelRewardsManager.TakenGold ?? 0;

    protected override void OnCreate() => taken = Taken;

    protected override void Update()
    {
        if (QBGameControllerBase.LocalPlayerOrNull is not { } player)
            return;
        int gold = player.UserProfileData.Gold;
        if (shown is null || taken != Taken)
        {
            start = Math.Max(0, gold - (Taken - taken));
            (shown, goal, taken, passed) = (null, gold, Taken, start == gold ? 1 : 0);
        }
        else if (gold != goal)
        {
            (start, goal, passed) = (shown.Value, gold, 0);
        }
        if (shown == goal)
            return;
        passed = MathF.Min(1, passed + Time.Delta / Seconds);
        shown = passed < 1 ? start + (int)((goal - start) * passed) : goal;
        Digits.WriteAmount(GoldText, shown.Value);
    }
}
