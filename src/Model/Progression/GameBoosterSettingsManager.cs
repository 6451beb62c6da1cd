namespace Pavuro.Model;

/// <summary>The boosters that a game offers, and those that are available.</summary>
/// <param name="woData">The data of the game's options.</param>
public sealed class GameBoosterSettingsManager(DataDictionary woData)
{
    /// <summary>The stored boosters. Null if there are none.</summary>
    public PavuroSettingsCollectionBase? ActiveSettings =>
        Create(woData, GameBoosterPrototypeSettingsManager.CreateGameBoosterSettingPrototypes());

    public List<GameBoosterSettingWithGoldSetting> ActiveSettingsList =>
        GameBoosterPrototypeSettingsManager.GetSettingsSettingsList(ActiveSettings);

    /// <summary>The boosters that the game doesn't offer, with their previous or default settings. Null if it offers all.</summary>
    public PavuroSettingsCollectionBase? InactiveGameBoosterSettings
    {
        get
        {
            var prototypes = GameBoosterPrototypeSettingsManager.CreateGameBoosterSettingPrototypes();
            var inactive = PavuroSettingTools.PavuroSettingsToDictionary(prototypes);
            if (woData.GetValueOrDefault(GameBoosterPrototypeSettingsManager.FormerRoot) is DataDictionary former)
                CommonUtils.PartialUpdateHashtable(inactive, new() { [prototypes.Key] = former });
            CommonUtils.PartialRemoveFromHashtable(inactive, woData, acceptMissingValuesInTarget: true);
            CommonUtils.PruneEmptyDictionaries(inactive);
            return Create(inactive, prototypes);
        }
    }

    public List<GameBoosterSettingWithGoldSetting> InactiveGameBoosterSettingsList =>
        GameBoosterPrototypeSettingsManager.GetSettingsSettingsList(InactiveGameBoosterSettings);

    /// <summary>A booster's settings, even if the game doesn't offer it. Null for unknown keys.</summary>
    public GameBoosterSettingWithGoldSetting? Find(string key) =>
        ActiveSettingsList.Concat(InactiveGameBoosterSettingsList).FirstOrDefault(booster => booster.Key == key);

    static PavuroSettingsCollectionBase? Create(DataDictionary values, PavuroSettingsCollectionBase prototypes) =>
        PavuroSettingTools.CreateFromValues(values, prototypes, PavuroSettingsFactory.PavuroSettingValueFactory);
}
