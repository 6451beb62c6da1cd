namespace Pavuro.Foundation;

/// <summary>Keyboard and mouse in play mode: adds walking, jumping and shooting.</summary>
public sealed class DesktopPlayMode : DesktopDefaultKeyboardMapping
{
    public DesktopPlayMode()
    {
        Map(PavuroControls.MoveForward, Key.W, Key.Up);
        Map(PavuroControls.MoveLeft, Key.A, Key.Left);
        Map(PavuroControls.MoveRight, Key.D, Key.Right);
        Map(PavuroControls.MoveBackwards, Key.S, Key.Down);
        Map(PavuroControls.Fire, Key.MouseLeft);
        Map(PavuroControls.Jump, Key.Space, Key.Keypad0);
    }
}
