/*
 * Passes a reset on to the draw plane and the audio event handler.
 */
using Pavuro.Client.Session;

namespace Pavuro.Client.Editor;

/// <summary>What builders work with.</summary>
public sealed class EditorArea : GameArea
{
    public override void Reset()
    {
        DrawPlane.Reset();
        AudioEventHandler.Destroy();
    }
}
