using Pavuro.Client.Session;

namespace Pavuro.Client.Progression;

/// <summary>The player's gold. What he gains or spends runs through the number.</summary>
public sealed class PlayerCurrentGoldAmountTracker : Component
{
    const float Seconds = 0.6f;

    int? shown;
    int start, goal;
    float passed = 1;

    public required Text GoldText { get; set; }

    protected override void Update()
    {
        if (QBGameControllerBase.LocalPlayer is not { } player)
            return;
        int gold = player.UserProfileData.Gold;
        if (shown is null)
            (goal, passed) = (gold, 1);
        else if (gold != goal)
            (start, goal, passed) = (shown.Value, gold, 0);
        if (shown == goal)
            return;
        passed = MathF.Min(1, passed + Time.Delta / Seconds);
        shown = passed < 1 ? start + (int)((goal - start) * passed) : goal;
        Digits.WriteAmount(GoldText, shown.Value);
    }
}
