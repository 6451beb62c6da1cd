namespace Pavuro.Server;

/// <summary>
/// Who makes something that others buy gets a share of the gold that they have earned, and nothing of what was given to them: every new
/// account begins with some, and players would fill their purse from second ones.
/// </summary>
public sealed partial class ProfileRecord
{
    /// <summary>So much of his gold he has earned, by playing or by his works. The rest was given to him.</summary>
    public int EarnedGold { get; set; }

    /// <param name="earned">So much of it he has earned.</param>
    internal void Receive(int gold, int earned)
    {
        User.Gold += gold;
        EarnedGold += earned;
    }

    /// <summary>Takes it out of his purse: first what was given to him.</summary>
    /// <returns>How much of it he had earned.</returns>
    internal int Pay(int gold)
    {
        int earned = Math.Max(0, gold - Math.Max(0, User.Gold - EarnedGold));
        User.Gold -= gold;
        EarnedGold -= earned;
        return earned;
    }
}
