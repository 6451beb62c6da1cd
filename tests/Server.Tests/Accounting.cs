using Pavuro.Model;

namespace Pavuro.Server.Tests;

/// <summary>Compares accounts with the rewards and purchases in the server's database.</summary>
static class Accounting
{
    const int StartingGold = 500;

    /// <summary>Checks that gold and XP add up, and that the player hasn't paid twice for anything that they can only own once.</summary>
    public static void Check(Database database, ProfileRecord account)
    {
        Assert.Equal(StartingGold + Sum("SELECT SUM(gold) FROM rewards WHERE profile = @0")
            + Enumerable.Range(2, account.Level - 1).Sum(Levels.GoldOf) + Sum("SELECT SUM(gold) FROM shares WHERE maker = @0")
            - Sum("SELECT SUM(gold) FROM purchases WHERE profile = @0"), account.User.Gold);
        Assert.Equal(Sum("SELECT SUM(xp) FROM rewards WHERE profile = @0"), account.Xp);
        Assert.Empty(database.Query("SELECT item FROM purchases WHERE profile = @0 AND product = @1 GROUP BY item HAVING COUNT(*) > 1",
            row => row.GetString(0), account.Id, (int)QBProductType.Accessory));

        int Sum(string sql) => database.Query(sql, row => row.IsDBNull(0) ? 0 : row.GetInt32(0), account.Id)[0];
    }
}
