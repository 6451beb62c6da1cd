namespace Pavuro.Client.GameModes;

/// <summary>How much of what it takes to win the player has, or his team where teams play: 3/10.</summary>
public sealed class GameMeterCount : GameMeterBase
{
    WinningCondition? condition;
    (int Count, int Limit)? shown;

    // The template fills these in.

    /// <summary>In such games it is to be seen.</summary>
    public WinningConditionType Type { get; set; }

    public Text? CountText { get; set; }

    protected override bool IsWanted => condition is not null;

    protected internal override void OnRulesChanged(WinningCondition[] played) =>
        condition = Array.Find(played, condition => WinningConditionControl.TypeOf(condition) == Type);

    protected override void UpdateValue()
    {
        int count = WinningConditionControl.GetScore(condition!.GameStatCounterType);
        if (shown == (count, condition.Limit))
            return;
        if (count != 0 && shown is { } before && before.Count != count)
            ExecuteEffects();
        shown = (count, condition.Limit);
        Span<char> text = stackalloc char[24];
        CountText!.Write(text[..Digits.Write(text, Digits.Write(text, 0, count, "0/"), condition.Limit, "0")]);
    }
}
