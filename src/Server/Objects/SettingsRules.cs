using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// The ranges of skills, boosters and game options. A client can't read an object's settings any more when one of them lies
/// outside, so such a change is refused.
/// </summary>
static class SettingsRules
{
    /// <summary>Whether such a tree of settings stands under that name.</summary>
    public static bool IsRoot(string name) => name is GameBoosterPrototypeSettingsManager.Root or GameOptionsPrototypeManager.Root
        || Enum.GetValues<AttributeSettingWoType>().Any(kind => AttributePrototypeSettingsManager.GetRoot(kind).Key == name);

    public static void Check(DataDictionary before, DataDictionary change, DataDictionary after)
    {
        try
        {
            foreach (var kind in Enum.GetValues<AttributeSettingWoType>())
            {
                var prototype = AttributePrototypeSettingsManager.GetRoot(kind);
                if (!change.ContainsKey(prototype.Key))
                    continue;
                PavuroSettingTools.EnforceSettingsConstraints(kind, after);
                if (!AttributeSettingsValidation.ValidateUpdate(Tree(change), Tree(before)))
                    throw new Refusal("These settings exclude each other");

                PavuroSettingsCollectionBase? Tree(DataDictionary data) => PavuroSettingTools.CreateFromValues(
                    data, prototype, AttributeSettingsFactory.PavuroSettingValueFactoryAttributeSettings);
            }
            if (change.GetValueOrDefault(GameBoosterPrototypeSettingsManager.Root) is DataDictionary changedBoosters)
                foreach (var booster in new GameBoosterSettingsManager(after).ActiveSettingsList)
                    if (changedBoosters.ContainsKey(booster.Key))
                        booster.Validate();
            if (change.ContainsKey(GameOptionsPrototypeManager.Root))
                _ = new GameOptionSettingsManager(after).GetOptions;
        }
        catch (Exception exception) when (exception is ArgumentException or InvalidCastException or KeyNotFoundException)
        {
            throw new Refusal($"No such settings. {exception.Message}");
        }
    }
}
