using Pavuro.Client.Session;

namespace Pavuro.Client.Skies;

/// <summary>What the client asks of the game server about themes.</summary>
public static class ThemeRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        /// <summary>Asks which skies and weathers there are.</summary>
        public void GetThemesData() => requests.Send(new GetThemesData());
    }
}
