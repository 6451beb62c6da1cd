using System.Globalization;

namespace Pavuro.Server;

/// <summary>
/// The only place where accounts earn XP, levels and gold. Each reason counts once, even if a player plays in two worlds at the same time,
/// repeats a request because the response was lost, or restarts a game.
/// </summary>
public sealed class RewardStore(SharedDatabase database) : Store(new("rewards",
    """
    CREATE TABLE rewards (profile INTEGER, reason TEXT, time TEXT NOT NULL, xp INTEGER NOT NULL, gold INTEGER NOT NULL, PRIMARY KEY (profile, reason)) WITHOUT ROWID;
    CREATE INDEX rewards_by_time ON rewards (profile, time);
    """))
{
    /// <summary>Weeks start on Monday, in UTC. Players who play for six hours a day reach this limit, and bots can't get further.</summary>
    const int MaxXpPerWeek = 5000;

    public bool Has(ProfileRecord profile, string reason) =>
        database.Do(open => open.Query("SELECT 1 FROM rewards WHERE profile = @0 AND reason = @1", _ => true, profile.Id, reason)).Count
            > 0;

    /// <summary>Whether the reward can be given now: the account doesn't have it yet, and hasn't earned enough this week.</summary>
    public bool IsLeft(ProfileRecord profile, string reason, int xp) => database.Do(open =>
        !Has(profile, reason) && (xp == 0 || xp + XpOfWeek(open, profile.Id) <= MaxXpPerWeek));

    /// <summary>
    /// Gives a reward. Returns false if the account already has it, or has earned enough this week. In the second case, it can still be
    /// given next week.
    /// </summary>
    /// <param name="bonus">Added to the XP. It never prevents the reward.</param>
    public bool Give(SharedRecord<ProfileRecord> account, string reason, int xp, int gold, int bonus = 0) => database.Do(open =>
    {
        if (account.Value.IsGuest || !IsLeft(account.Value, reason, xp))
            return false;
        open.Execute("INSERT INTO rewards (profile, reason, time, xp, gold) VALUES (@0, @1, @2, @3, @4)", account.Value.Id, reason,
            TextOf(DateTime.UtcNow), xp + bonus, gold);
        account.Change(profile =>
        {
            profile.Xp += xp + bonus;
            profile.User.Gold += gold;
            while (profile.Level < Levels.Top && profile.Xp >= Levels.XpOf(profile.Level + 1))
            {
                int paid = Levels.GoldOf(++profile.Level);
                profile.User.Gold += paid;
                profile.UnseenLevelGold[profile.Level] = paid;
            }
        });
        return true;
    });

    static int XpOfWeek(Database open, int profile)
    {
        var today = DateTime.UtcNow.Date;
        var monday = today.AddDays(-((int)today.DayOfWeek + 6) % 7);
        // Later ones are from a time when the clock was ahead. They would count every week until then.
        return open.Query("SELECT IFNULL(SUM(xp), 0) FROM rewards WHERE profile = @0 AND time >= @1 AND time < @2", row => row.GetInt32(0),
            profile, TextOf(monday), TextOf(monday.AddDays(7)))[0];
    }

    static string TextOf(DateTime time) => time.ToString("O", CultureInfo.InvariantCulture);
}
