using Pavuro.Client.Session;

namespace Pavuro.Client.Cosmetics;

/// <summary>The catalogue of what avatars can wear. So far only its text; reading it is being built here.</summary>
public static class AccessoryDataManager
{
    /// <summary>The catalogue has come.</summary>
    public static bool IsReady => SessionState.Find<Catalogue>() is not null;

    public static void SetAccessoryData(string json)
    {
        QBGameControllerBase.Game.ReceivedAccessoryData -= SetAccessoryData;
        SessionState.Set(new Catalogue(json));
    }

    sealed record Catalogue(string Json);
}
