using System.Globalization;

namespace Pavuro.Server;

/// <summary>
/// The only place where accounts earn experience, levels and gold. Each reason counts once, whatever happens meanwhile: he may play in two
/// worlds at the same time, ask again because an answer got lost, or begin a game anew.
/// </summary>
public sealed class RewardStore(SharedDatabase database) : Store(new("rewards",
    """
    CREATE TABLE rewards (profile INTEGER, reason TEXT, time TEXT NOT NULL, xp INTEGER NOT NULL, gold INTEGER NOT NULL, PRIMARY KEY (profile, reason)) WITHOUT ROWID;
    CREATE INDEX rewards_by_time ON rewards (profile, time);
    """))
{
    /// <summary>From Monday on, in UTC. Who plays for six hours each day gets there, and machines get no further.</summary>
    const int MostXpOfWeek = 5000;

    public bool Has(ProfileRecord profile, string reason) =>
        database.Do(open => open.Query("SELECT 1 FROM rewards WHERE profile = @0 AND reason = @1", _ => true, profile.Id, reason)).Count
            > 0;

    /// <summary>Whether it can be given now: he hasn't had it, and hasn't earned enough in this week.</summary>
    public bool IsLeft(ProfileRecord profile, string reason, int xp) => database.Do(open =>
        !Has(profile, reason) && (xp == 0 || xp + XpOfWeek(open, profile.Id) <= MostXpOfWeek));

    /// <summary>False when he has had it already, or has earned enough in this week: then it can still be given in the next.</summary>
    /// <param name="bonus">Comes on top of the experience, and never keeps anybody from it.</param>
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
        return open.Query("SELECT IFNULL(SUM(xp), 0) FROM rewards WHERE profile = @0 AND time >= @1", row => row.GetInt32(0), profile,
            TextOf(today.AddDays(-((int)today.DayOfWeek + 6) % 7)))[0];
    }

    static string TextOf(DateTime time) => time.ToString("O", CultureInfo.InvariantCulture);
}
