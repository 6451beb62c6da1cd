using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Themes;

/// <summary>The theme of the world, with its settings.</summary>
[Kind(WorldObjectType.Theme)]
public sealed class ThemeWorldObject(WorldObjectTable data, WorldObjectMap worldObjects) : QBWorldObjectClient(data, worldObjects)
{
    const string SettingsKey = "settings";

    /// <summary>When its day begins, and how long it is.</summary>
    (float, float) day;

    public Theme Theme { get; private set; } = null!;

    public string Identifier => GetSetting<string>("identifier");

    public override void Initialize()
    {
        base.Initialize();
        Theme = ThemeRepository.Instance!.Create(Identifier, FindSettings());
        Theme.IsActive = true;
        BeginNewDay();
        // Whoever was still on his way when it was bought hasn't seen its day begin.
        if (RunTimeData.GetValueOrDefault(LiveValue.DayStart) is int start)
            WorldDay.Present.Begin(start);
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        Theme.Begin(FindSettings());
        BeginNewDay();
    }

    public override void Destroy()
    {
        base.Destroy();
        if (Theme.OrNone() is not { } theme)
            return;
        theme.IsActive = false;
        theme.Object.Destroy();
    }

    /// <summary>What the owner has set holds for everybody.</summary>
    public void CommitSettings()
    {
        QBGameControllerBase.OperationRequests.UpdateWorldObjectDataPartial(Id, new() { [SettingsKey] = Theme.Settings });
        BeginNewDay();
    }

    /// <summary>Everybody sees the day that was bought or set from its beginning. Newcomers hear from the server how late it is.</summary>
    void BeginNewDay()
    {
        var wanted = (Theme.Cycle.InitialTimeOfDay, Theme.Cycle.CycleLength);
        if (day != wanted && QBGameControllerBase.IsInitialized)
            WorldDay.Present.Begin(ServerTime.Milliseconds);
        day = wanted;
    }

    DataDictionary FindSettings()
    {
        if (Data!.GetValueOrDefault(SettingsKey) is DataDictionary settings)
            return settings;
        settings = [];
        Data![SettingsKey] = settings;
        return settings;
    }
}
