/*
 * Indexes world objects by tier and then by kind, in nested collections that are created on demand
 * and dropped once empty. An object must be removed under the same tier and kind that it was added
 * with.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.Progression;

/// <summary>The objects in this world that each tier unlocks, by kind.</summary>
public sealed class GameTierShopRepository
{
    readonly Dictionary<GamePassTier, Dictionary<QBWorldObjectDocumentationType, List<QBWorldObjectClient>>> tierShopData = [];

    public void AddItemToTierShop(GamePassTier tier, QBWorldObjectDocumentationType type, QBWorldObjectClient wo)
    {
        if (!tierShopData.TryGetValue(tier, out var kinds))
            tierShopData.Add(tier, kinds = []);
        if (!kinds.TryGetValue(type, out var things))
            kinds.Add(type, things = []);
        // There is no check for duplicates: an object added twice is listed twice.
        things.Add(wo);
    }

    public void RemoveItemToTierShop(GamePassTier tier, QBWorldObjectDocumentationType type, int woId)
    {
        if (tierShopData.GetValueOrDefault(tier) is not { } kinds)
        {
            Log.Error($"Cant remove item {type} data from tier shop since there is no data for {tier}");
            return;
        }
        if (kinds.GetValueOrDefault(type) is not { } things)
        {
            Log.Error($"Cant remove item {type} data from tier shop since {tier} does not have its data");
            return;
        }
        // Removes every entry with this id; an id that isn't listed changes nothing and logs no
        // error.
        things.RemoveAll(wo => wo.Id == woId);
        // The order matters: dropping the empty list first can leave the tier empty, which is then
        // dropped as well, so that GetTierItemData returns null for it.
        if (things.Count == 0)
            kinds.Remove(type);
        if (kinds.Count == 0)
            tierShopData.Remove(tier);
    }

    /// <summary>Null for a tier that doesn't unlock anything.</summary>
    public IReadOnlyDictionary<QBWorldObjectDocumentationType, List<QBWorldObjectClient>>? GetTierItemData(GamePassTier tier) =>
        tierShopData.GetValueOrDefault(tier);
}
