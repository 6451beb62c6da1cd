using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Progression;

/// <summary>The owner's options for this game, including the boosters that it offers.</summary>
[Kind(WorldObjectType.GameOptionsDataObject)]
public sealed class QBGameOptionDataObject : QBWorldObjectClient
{
    readonly SettingsReporter reporter;
    readonly SettingsManager settings;

    public QBGameOptionDataObject(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        reporter = new(this, QBGameControllerBase.OperationRequests.UpdateWorldObjectDataPartial,
            QBGameControllerBase.OperationRequests.RemoveWorldObjectDataPartial);
        settings = new(reporter);
    }

    /// <summary>Called when the server has changed an option. The owner may have done so in another window.</summary>
    public event Action? OnOptionsUpdate;

    /// <summary>The options of the current game. Null while there is no world.</summary>
    public static QBGameOptionDataObject? Present =>
        QBGameControllerBase.WOCMOrNull?.GetWorldObjectsByType(WorldObjectType.GameOptionsDataObject).FirstOrDefault()
            as QBGameOptionDataObject;

    public GameOptionSettingsManager GameOptionSettingsManager => new(Data!);

    public GameBoosterSettingsManager GameBoosterSettingsManager => new(Data!);

    /// <summary>Whether players can revive where they died. Setting it changes it for everybody.</summary>
    public bool AllowsRevive
    {
        get => ReviveOption.ValueBool;
        set
        {
            var option = ReviveOption;
            option.ValueBool = value;
            UpdateSetting(option);
            Submit();
            GameSetupOptions.IsReviveEnabled = value;
        }
    }

    PavuroSettingBoolBase ReviveOption =>
        GameOptionSettingsManager.GetOptions.OfType<PavuroSettingBoolBase>()
            .First(option => option.Key == GameOptionSettingType.AllowRevive);

    /// <inheritdoc cref="GameBoosterSettingsManager.Find"/>
    public GameBoosterSettingWithGoldSetting? FindBooster(string key) => GameBoosterSettingsManager.Find(key);

    /// <summary>Changes the setting locally. <see cref="Submit"/> sends it to everybody.</summary>
    public void UpdateSetting(PavuroSettingWrapperBase setting) => settings.UpdateSetting(setting);

    /// <inheritdoc cref="UpdateSetting"/>
    public void RemoveSetting(PavuroSettingWrapperBase setting) => settings.RemoveSetting(setting);

    /// <summary>
    /// Saves the settings of a booster that isn't offered. They apply again when it is offered, and to players who have already bought it.
    /// </summary>
    public void UpdateFormer(GameBoosterSettingWithGoldSetting booster) => reporter.OnValueChange(new()
    {
        [GameBoosterPrototypeSettingsManager.FormerRoot] =
            PavuroSettingTools.GetSubTree(booster)[GameBoosterPrototypeSettingsManager.Root],
    });

    public void Submit()
    {
        settings.Submit();
        CommonUtils.PruneEmptyDictionaries(Data!);
    }

    public override void Initialize()
    {
        base.Initialize();
        GameSetupOptions.IsReviveEnabled = AllowsRevive;
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        GameSetupOptions.IsReviveEnabled = AllowsRevive;
        QBGameControllerBase.LocalPlayerOrNull?.BoostController.OnStrengthChanged();
        OnOptionsUpdate?.Invoke();
    }

    // If this client removed the entries, they are already missing.
    public override void PartialRemoveFromWOData(DataDictionary entriesToRemove)
    {
        CommonUtils.PartialRemoveFromHashtable(Data!, entriesToRemove, acceptMissingValuesInTarget: true);
        CommonUtils.PruneEmptyDictionaries(Data!);
        OnDataUpdate();
    }
}
