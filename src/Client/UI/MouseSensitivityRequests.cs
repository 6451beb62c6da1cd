using Pavuro.Client.Session;

namespace Pavuro.Client.UI;

/// <summary>What the account is to remember of the mouse.</summary>
public static class MouseSensitivityRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        public void SetMouseSensitivity(float value) => requests.Send(new SetMouseSensitivity(value));
    }
}
