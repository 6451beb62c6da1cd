using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>The place that a player has reached, and from which he starts again.</summary>
public static class Checkpoints
{
    /// <summary>Seconds for which a notice stays.</summary>
    const int NoticeLifetime = 5;

    sealed class Reached
    {
        public int Id = -1;
        public Listeners<Action> OnCheckpointReached;
    }

    extension(QBPlayer player)
    {
        public ref Listeners<Action> OnCheckpointReached => ref player.Get<Reached>().OnCheckpointReached;

        /// <summary>The last checkpoint that was reached; -1 for none.</summary>
        public int CheckpointWOID => player.Get<Reached>().Id;

        /// <summary>From here the player starts again.</summary>
        public void SetCheckpoint(int woId)
        {
            if (!QBGameControllerBase.WOCM.IsType(woId, WorldObjectType.CheckPoint))
                return;
            player.Get<Reached>().Id = woId;
            player.OnCheckpointReached.All?.Invoke();
            NotificationController.PushNotification(TM._("Reached new checkpoint!"), null, NoticeLifetime);
        }

        /// <summary>Null when there is none, or none any more.</summary>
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
