using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Themes;

/// <summary>The theme of a world, with its settings.</summary>
[Kind(WorldObjectType.Theme)]
public sealed class ThemeWorldObject(WorldObjectTable data, WorldObjectMap worldObjects) : QBWorldObjectClient(data, worldObjects)
{
    const string SettingsKey = "settings";

    /// <summary>The first hour and the length of the day.</summary>
    (float, float) day;

    public Theme Theme { get; private set; } = null!;

    public string Identifier => GetSetting<string>("identifier");

    public override void Initialize()
    {
        base.Initialize();
        Theme = ThemeRepository.Instance!.Create(Identifier, FindSettings());
        Theme.IsActive = true;
        BeginNewDay();
        // Players who joined after the theme was added didn't see the start of its day.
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
        if (Theme.OrNull() is not { } theme)
            return;
        theme.IsActive = false;
        theme.Object.Destroy();
    }

    /// <summary>Applies the owner's settings for all players.</summary>
    public void CommitSettings()
    {
        QBGameControllerBase.OperationRequests.UpdateWorldObjectDataPartial(Id, new() { [SettingsKey] = Theme.Settings });
        BeginNewDay();
    }

    /// <summary>
    /// If the day's settings change, all players see the new day from its start. New players receive the time from the server.
    /// </summary>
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
