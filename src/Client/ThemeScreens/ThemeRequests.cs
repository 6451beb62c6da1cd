using Pavuro.Client.Session;

namespace Pavuro.Client.ThemeScreens;

/// <summary>Requests about themes.</summary>
public static class ThemeRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        /// <summary>Requests the available themes.</summary>
        public void GetThemesData() => requests.Send(new GetThemesData());
    }
}
