using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Roles;

/// <summary>Access to the bodies that classes can have.</summary>
public static class RolesAccess
{
    sealed class PerSession
    {
        public Listeners<EventHandler<ReceivedItemFromQueryEventArgs>> ReceivedAvatarBodiesFromQuery;
    }

    /// <summary>Handles a single response after moving a body to another group, and logs a failure.</summary>
    public static void TransferBodyResponseHandler(object? sender, OnTransferWosResponseEventArgs answer)
    {
        ((QBWorldObjectClientManager)sender!).OnTransferWosResponse -= TransferBodyResponseHandler;
        Log.Info("TransferWosResponseHandler");
        if (!answer.Success)
            Log.Error("Body transfer failed!");
    }

    extension(QBNetworkGame game)
    {
        /// <summary>The bodies, as world packages.</summary>
        public ref Listeners<EventHandler<ReceivedItemFromQueryEventArgs>> ReceivedAvatarBodiesFromQuery =>
            ref game.Get<PerSession>().ReceivedAvatarBodiesFromQuery;
    }
}
