using Pavuro.Client.Session;

namespace Pavuro.Client.Progression;

/// <summary>The player's gold. What he gains or spends runs through the number.</summary>
public sealed class PlayerCurrentGoldAmountTracker : Component
{
    const float Seconds = 0.6f;

    int? shown;
    int start, goal, taken;
    float passed = 1;

    public required Text GoldText { get; set; }

    /// <summary>It was in his account before he took it, but only now he sees it come.</summary>
    static int Taken => QBGameControllerBase.GameOrNone?.LevelRewardsManager.TakenGold ?? 0;

    protected override void OnCreate() => taken = Taken;

    protected override void Update()
    {
        if (QBGameControllerBase.LocalPlayerOrNone is not { } player)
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
