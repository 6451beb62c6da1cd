using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>The last checkpoint that a player has reached, where they respawn.</summary>
public static class Checkpoints
{
    /// <summary>Seconds for which the notification is shown.</summary>
    const int NoticeLifetime = 5;

    sealed class Reached
    {
        public int Id = -1;
        public Listeners<Action> OnCheckpointReached;
    }

    extension(QBPlayer player)
    {
        public ref Listeners<Action> OnCheckpointReached => ref player.Get<Reached>().OnCheckpointReached;

        /// <summary>The id of the last reached checkpoint; -1 if there is none.</summary>
        public int CheckpointWOID => player.Get<Reached>().Id;

        /// <summary>Makes the player respawn here.</summary>
        public void SetCheckpoint(int woId)
        {
            if (!QBGameControllerBase.WOCM.IsType(woId, WorldObjectType.CheckPoint))
                return;
            player.Get<Reached>().Id = woId;
            player.OnCheckpointReached.All?.Invoke();
            NotificationController.PushNotification(TM._("Reached new checkpoint!"), null, NoticeLifetime);
        }

        /// <summary>Null if there is none, or if it was removed.</summary>
        public QBWorldObjectClient? GetCheckpoint()
        {
            if (player.CheckpointWOID == -1)
                return null;
            var checkpoint = QBGameControllerBase.WOCM.GetWorldObjectClient(player.CheckpointWOID);
            if (checkpoint is { WorldObjectType: WorldObjectType.CheckPoint })
                return checkpoint;
            player.ResetCheckpoint();
            return null;
        }

        public void ResetCheckpoint() => player.Get<Reached>().Id = -1;
    }
}
