using System.Text.Json;
using Pavuro.Client.Session;

namespace Pavuro.Client.Accessories;

/// <summary>All accessories, with the player's own state for each. Requested from the server on first use.</summary>
public static class AccessoryDataManager
{
    /// <summary>Null until it has arrived.</summary>
    public static AccessoryCatalog? Catalog => SessionState.Get<PerSession>().Catalog;

    /// <summary>Calls back once, immediately if the catalog has already arrived.</summary>
    public static void WhenReady(Action reader)
    {
        var kept = SessionState.Get<PerSession>();
        if (kept.Catalog is not null)
        {
            reader();
            return;
        }
        kept.Waiting.Add(reader);
        if (kept.IsAsked)
            return;
        kept.IsAsked = true;
        QBGameControllerBase.OperationRequests.RequestAccessoryData();
    }

    /// <summary>If the response is invalid, the next call requests it again.</summary>
    public static void SetAccessoryData(string json)
    {
        QBGameControllerBase.Game.ReceivedAccessoryData -= SetAccessoryData;
        var kept = SessionState.Get<PerSession>();
        kept.IsAsked = false;
        try
        {
            kept.Catalog = JsonText.Read<AccessoryCatalog>(json);
        }
        catch (JsonException exception)
        {
            Log.Error($"Couldn't read the accessory catalog: {exception.Message}");
            return;
        }
        var waiting = kept.Waiting.ToArray();
        kept.Waiting.Clear();
        foreach (var reader in waiting)
            reader();
    }

    /// <param name="id">The id that is used for buying and wearing it.</param>
    public static AccessoryData? Find(int id) => Catalog?.Accessories.GetValueOrDefault(id);

    /// <param name="id">The id that bundles and highlights use.</param>
    public static AccessoryData? FindByMetaData(int id) =>
        Catalog?.Accessories.Values.FirstOrDefault(accessory => accessory.MetaDataId == id);

    sealed class PerSession
    {
        public readonly List<Action> Waiting = [];
        public AccessoryCatalog? Catalog;
        public bool IsAsked;
    }
}
