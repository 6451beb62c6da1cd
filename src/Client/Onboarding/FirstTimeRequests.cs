using Pavuro.Client.Session;

namespace Pavuro.Client.Onboarding;

/// <summary>Requests to store what the player has done for the first time.</summary>
public static class FirstTimeRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        public void SetFirstTimeEvent(FirstTimeEvent happened) => requests.Send(new SetFirstTimeEvent(happened));

        public void OverrideFirstTimeEvent(FirstTimeEvent happened, bool value) =>
            requests.Send(new OverrideFirstTimeEvent(happened, value));

        public void ResetFirstTimeEvents(bool value) => requests.Send(new ResetFirstTimeEvents(value));
    }
}
