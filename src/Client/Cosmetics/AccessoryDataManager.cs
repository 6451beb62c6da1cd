using Pavuro.Client.Session;

namespace Pavuro.Client.Cosmetics;

/// <summary>The catalogue of what avatars can wear. So far only its text; reading it is being built here.</summary>
public static class AccessoryDataManager
{
    static string? catalogue;

    /// <summary>The catalogue has come.</summary>
    public static bool IsReady => catalogue is not null;

    public static void SetAccessoryData(string json)
    {
        QBGameControllerBase.Game.ReceivedAccessoryData -= SetAccessoryData;
        catalogue = json;
    }

    public static void Reset() => catalogue = null;
}
