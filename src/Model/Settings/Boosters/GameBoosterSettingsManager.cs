namespace Pavuro.Model;

/// <summary>The boosters that a game offers, and those that it could offer.</summary>
/// <param name="woData">The data of the game's options.</param>
public sealed class GameBoosterSettingsManager(DataDictionary woData)
{
    /// <summary>The boosters that are stored; none before the first.</summary>
    public PavuroSettingsCollectionBase? ActiveSettings =>
        Create(woData, GameBoosterPrototypeSettingsManager.CreateGameBoosterSettingPrototypes());

    public List<GameBoosterSettingWithGoldSetting> ActiveSettingsList =>
        GameBoosterPrototypeSettingsManager.GetSettingsSettingsList(ActiveSettings);

    /// <summary>The boosters that are not offered, as they were set last, or with their defaults; none when all are.</summary>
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

    /// <summary>What is set about a booster, or would be if the game offered it. Null for an unknown key.</summary>
    public GameBoosterSettingWithGoldSetting? Find(string key) =>
        ActiveSettingsList.Concat(InactiveGameBoosterSettingsList).FirstOrDefault(booster => booster.Key == key);

    static PavuroSettingsCollectionBase? Create(DataDictionary values, PavuroSettingsCollectionBase prototypes) =>
        PavuroSettingTools.CreateFromValues(values, prototypes, PavuroSettingsFactory.PavuroSettingValueFactory);
}
