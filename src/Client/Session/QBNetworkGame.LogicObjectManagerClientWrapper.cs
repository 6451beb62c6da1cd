namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    /// <summary>Runs the world's logic in step with all other clients. So far it only knows its goal; pacing and stamped events are being built here.</summary>
    sealed class LogicObjectManagerClientWrapper(QBNetworkGame networkGame, int stepTimestamp)
    {
        public int StepTimeStamp { get; private set; } = stepTimestamp;

        /// <summary>Once a frame.</summary>
        public void Update()
        {
        }

        /// <summary>A new round begins at logic time 0.</summary>
        public void Reset()
        {
            networkGame.LogicObjectManager.Reset();
            StepTimeStamp = 0;
        }
    }
}
