using Pavuro.Client.Session;

namespace Pavuro.Client.UI;

/// <summary>The request that saves the mouse sensitivity in the player's account.</summary>
public static class MouseSensitivityRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        public void SetMouseSensitivity(float value) => requests.Send(new SetMouseSensitivity(value));
    }
}
