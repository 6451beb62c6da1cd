/*
 * Turns a change to an object's settings into either silence or a RejectedException. Check looks
 * only at the trees whose root key appears in the change: it builds the settings objects from the
 * dictionaries and lets their own validation throw. CheckRemoval does the same for boosters after
 * keys were taken away, and may alter the dictionary it is given. Both share CheckBoosters and
 * translate exceptions from the model into rejections.
 */
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Checks the ranges of skills, boosters, game options and tier rewards. If one value is out of range, clients can't read the object's
/// settings at all, so the change is rejected.
/// </summary>
static class SettingsRules
{
    /// <summary>Whether the name is the root of such a tree of settings.</summary>
    public static bool IsRoot(string name) => name is GameBoosterPrototypeSettingsManager.Root or GameOptionsPrototypeManager.Root
            or GameBoosterPrototypeSettingsManager.FormerRoot
        || Enum.GetValues<AttributeSettingWoType>().Any(kind => AttributePrototypeSettingsManager.GetRoot(kind).Key == name);

    /// <summary>
    /// The dictionaries are the data before the change, the changed keys alone, and the data with
    /// the change applied. Range checks read the last, because a changed value may depend on others
    /// that stayed the same.
    /// </summary>
    public static void Check(DataDictionary before, DataDictionary change, DataDictionary after)
    {
        try
        {
            foreach (var kind in Enum.GetValues<AttributeSettingWoType>())
            {
                var prototype = AttributePrototypeSettingsManager.GetRoot(kind);
                if (!change.ContainsKey(prototype.Key))
                    continue;
                // Constraints are enforced on the resulting data, while the next check compares
                // the changed tree with the earlier one.
                PavuroSettingTools.EnforceSettingsConstraints(kind, after);
                if (!AttributeSettingsValidation.ValidateUpdate(Tree(change), Tree(before)))
                    throw new RejectedException("These settings exclude each other");

                PavuroSettingsCollectionBase? Tree(DataDictionary data) => PavuroSettingTools.CreateFromValues(
                    data, prototype, AttributeSettingsFactory.PavuroSettingValueFactoryAttributeSettings);
            }
            if (change.ContainsKey(GameBoosterPrototypeSettingsManager.Root))
                CheckBoosters(after);
            // The former root is wrapped under the current one, so that the same booster check can
            // read it.
            if (change.ContainsKey(GameBoosterPrototypeSettingsManager.FormerRoot))
                CheckBoosters(new() { [GameBoosterPrototypeSettingsManager.Root] = after[GameBoosterPrototypeSettingsManager.FormerRoot] });
            // The result is dropped: reading the options is the check, and an exception from it
            // becomes a rejection below.
            if (change.ContainsKey(GameOptionsPrototypeManager.Root))
                _ = new GameOptionSettingsManager(after).GetOptions;
            if (change.ContainsKey(GamePassProgressionDataObjectShared.EnabledKey)
                || change.ContainsKey(GamePassProgressionDataObjectShared.Key) && !TierRewards.AreGood(after))
                throw new RejectedException("Invalid tier rewards");
        }
        catch (Exception exception) when (exception is ArgumentException or InvalidCastException or KeyNotFoundException)
        {
            throw new RejectedException($"Invalid settings. {exception.Message}");
        }
    }

    /// <summary>Boosters can only be removed completely.</summary>
    public static void CheckRemoval(DataDictionary names, DataDictionary rest)
    {
        const string Root = GameBoosterPrototypeSettingsManager.Root;
        if (!names.ContainsKey(Root))
            return;
        // This must come before the check below: a booster tree that pruning reports as empty
        // leaves with its root, so a complete removal isn't judged as a partial one.
        if (rest.GetValueOrDefault(Root) is DataDictionary boosters && CommonUtils.PruneEmptyDictionaries(boosters))
            rest.Remove(Root);
        try
        {
            CheckBoosters(rest);
        }
        catch (ArgumentException exception)
        {
            throw new RejectedException($"Part of a booster is missing. {exception.Message}");
        }
    }

    static void CheckBoosters(DataDictionary data) =>
        new GameBoosterSettingsManager(data).ActiveSettingsList.ForEach(booster => booster.Validate());
}
