using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// The world's sky, light and time of day. The owner buys themes, and only the owner can change or remove them. The time of day is the same
/// for everybody.
/// </summary>
sealed class ThemeModule(Room room) : RoomModule(room)
{
    static readonly ThemeData[] themes =
    [
        Theme(1, "Normal", gold: 0, level: 0), Theme(2, "Animals", gold: 80, level: 0), Theme(3, "Candy", gold: 120, level: 0),
        Theme(4, "Winter", gold: 150, level: 2), Theme(5, "Haunted", gold: 200, level: 3), Theme(6, "Space", gold: 250, level: 5),
    ];

    int dayStart = room.Time;

    SharedRecord<WorldRecord> Stored => Room.Server.Worlds.Find(Room.Record.Id)!;

    public override void Register(OperationTable operations)
    {
        operations.Answer<GetThemesData, ThemesAnswer>(Permission.Build, (_, _) => new(themes));
        Room.Get<PurchaseModule>().Sell(QBProductType.Theme, OfferTheme);
        // The server may have stopped before a purchased theme was placed in the world.
        if (Room.Mode == QBGameMode.Edit)
            Room.AfterResponse(PlaceBought);
    }

    public override void AddToSetup(Player joiner, ModeSetup setup) =>
        (setup.DayStart, setup.DayStartTime) = (dayStart, DateTimeOffset.UtcNow.ToUnixTimeMilliseconds() - unchecked(Room.Time - dayStart));

    public override void OnRoundStarting() => dayStart = Room.Time;

    /// <summary>Restarts the day if its start or length has changed, as every client does.</summary>
    public void OnSet(WorldObjectNode theme, DataDictionary after)
    {
        if (!Day(theme.Data!).Equals(Day(after)))
            BeginDay(theme);

        static (object?, object?) Day(DataDictionary theme) => theme["settings"] is DataDictionary settings
            ? (settings.GetValueOrDefault("gameStartTime"), settings.GetValueOrDefault("cycleLength")) : default;
    }

    /// <summary>Restarts the day. The time is part of the theme's data, so clients that are still joining receive it too.</summary>
    void BeginDay(WorldObjectNode theme) => theme.RunTimeData[LiveValue.DayStart] = dayStart = Room.Time;

    Offer OfferTheme(Player buyer, Product request)
    {
        if (!buyer.Has(Permission.Own))
            throw new RejectedException("Only the owner can choose the theme", RejectedException.NotAuthorised);
        var theme = themes.FirstOrDefault(theme => theme.Id == request.Number)
            ?? throw new PurchaseRejectedException(QBPurchaseReturnCode.ProductSubtypeNotSold);
        if (buyer.Profile.Level < theme.LevelRequirement)
            throw new PurchaseRejectedException(QBPurchaseReturnCode.InsufficientLevel);
        var settings = request.Settings ?? [];
        if (!ThemeSettings.Allow(settings))
            throw new RejectedException("Invalid theme settings");
        // Owners who have the theme already may not know it yet, because the response to the first purchase was late.
        bool isFree = Membership.Grants(buyer, SubscriptionBenefit.FreeBuildingThemes)
            || World.Objects.Any(thing => thing.WorldObjectType == WorldObjectType.Theme
                && thing.GetSetting<string>("identifier") == theme.ThemeIdentifier);
        return new(theme.ThemeIdentifier, isFree ? 0 : theme.PriceGold, () =>
        {
            var bought = new BytePacker();
            BytePackerFunctionsVersion11.WriteDataToBytePacker(bought,
                new() { ["identifier"] = theme.ThemeIdentifier, ["settings"] = settings });
            Stored.Change(world => world.BoughtTheme = bought.ToArray());
            return null;
        }, PlaceBought);
    }

    /// <summary>Places a purchased theme in the world. The buyer's client shows it as soon as it receives the response.</summary>
    void PlaceBought()
    {
        if (Room.Record.BoughtTheme is not { } bought)
            return;
        foreach (var former in World.Objects.Where(thing => thing.WorldObjectType == WorldObjectType.Theme).ToArray())
            Room.Remove(former);
        var theme = World.Create(WorldObjectType.Theme, World.Root.Id, Vector3.Zero,
            data: BytePackerFunctionsVersion11.ReadData(new BytePacker(bought)));
        BeginDay(theme);
        Room.SendPart(Room.Players, theme, instigator: 0);
        Room.AfterSave(() => Stored.Change(world => world.BoughtTheme = null));
    }

    static ThemeData Theme(int id, string identifier, int gold, int level) =>
        new() { Id = id, ThemeIdentifier = identifier, PriceGold = gold, LevelRequirement = level };
}

public sealed partial class WorldRecord
{
    /// <summary>A purchased theme, as serialized data, until it is saved in the world's own file.</summary>
    public byte[]? BoughtTheme { get; set; }
}
