using System.Text.Json;
using Pavuro.Client.Session;

namespace Pavuro.Client.Cosmetics;

/// <summary>
/// All that avatars can wear, as this player may have it. The server is asked when somebody wants to know for the first time.
/// </summary>
public static class AccessoryDataManager
{
    /// <summary>Null before it has come.</summary>
    public static AccessoryCatalogue? Catalogue => SessionState.Get<Kept>().Catalogue;

    /// <summary>Told once: at once if the catalogue is there.</summary>
    public static void WhenReady(Action reader)
    {
        var kept = SessionState.Get<Kept>();
        if (kept.Catalogue is not null)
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

    /// <summary>An answer that can't be read is none: whoever wants to know next asks again.</summary>
    public static void SetAccessoryData(string json)
    {
        QBGameControllerBase.Game.ReceivedAccessoryData -= SetAccessoryData;
        var kept = SessionState.Get<Kept>();
        kept.IsAsked = false;
        try
        {
            kept.Catalogue = JsonText.Read<AccessoryCatalogue>(json);
        }
        catch (JsonException exception)
        {
            Log.Error($"The catalogue of accessories can't be read: {exception.Message}");
            return;
        }
        var waiting = kept.Waiting.ToArray();
        kept.Waiting.Clear();
        foreach (var reader in waiting)
            reader();
    }

    /// <param name="id">By which it is bought and worn.</param>
    public static AccessoryData? Find(int id) => Catalogue?.Accessories.GetValueOrDefault(id);

    /// <param name="id">By which bundles and news know it.</param>
    public static AccessoryData? FindByMetaData(int id) =>
        Catalogue?.Accessories.Values.FirstOrDefault(accessory => accessory.MetaDataId == id);

    sealed class Kept
    {
        public readonly List<Action> Waiting = [];
        public AccessoryCatalogue? Catalogue;
        public bool IsAsked;
    }
}
