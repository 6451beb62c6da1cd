using System.Numerics;
using Pavuro.Client.Avatar;
using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Session;

/// <summary>The whole game played with a finger, for which the mouse stands in.</summary>
public sealed class TouchTest : IDisposable
{
    readonly RunningGame run = new();

    public TouchTest() => GameScenes.Register(touch: true);

    public void Dispose()
    {
        run.Dispose();
        GameScenes.Register();
    }

    [Fact]
    public void A_finger_walks_jumps_and_looks_around()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        run.Until(() => QBGameControllerBase.LocalPlayer.PlayAvatar?.IsOnFoot == true);
        run.Frames(20);
        var avatar = QBGameControllerBase.LocalPlayer.PlayAvatar!;
        var (start, view) = (avatar.Transform.Position, Yaw());

        Drag(new(0.2f, 0.3f), new(0.2f, 0.5f));
        run.Until(() => Vector3.Distance(start, avatar.Transform.Position) > 1);
        Input.FeedKey(Key.MouseLeft, false);
        run.Frames(30);
        Assert.InRange(avatar.VelocityRelative.Length(), 0, 1);
        Assert.Equal(view, Yaw(), 1f);

        Drag(new(0.6f, 0.5f), new(0.8f, 0.5f));
        Input.FeedKey(Key.MouseLeft, false);
        run.Frames(30);
        Assert.InRange(Numbers.AngleBetween(view, Yaw()), 40, 120);

        var button = Scenes.FindFirst<JumpTouchForwardingButton>()!.Rect;
        Input.FeedPointer(button.ToScreen((button.Min + button.Max) / 2));
        run.Frames(1);
        Input.FeedKey(Key.MouseLeft, true);
        run.Until(() => avatar.RigidBody.IsJumping);
        Input.FeedKey(Key.MouseLeft, false);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>There are no screens for building with fingers.</summary>
    [Fact]
    public void Fingers_only_play()
    {
        run.Start(mode: QBGameMode.Edit);
        run.Until(() => Loop.Quitting);
    }

    static float Yaw() => MainCameraManager.Instance.Transform.Angles.Y;

    /// <summary>The finger stays down. Places are shares of the screen, from the lower left.</summary>
    void Drag(Vector2 from, Vector2 to)
    {
        var screen = new Vector2(Screen.Width, Screen.Height);
        Input.FeedPointer(from * screen);
        run.Frames(1);
        Input.FeedKey(Key.MouseLeft, true);
        for (int i = 0; i <= 20; i++)
        {
            Input.FeedPointer(Vector2.Lerp(from, to, i / 20f) * screen);
            run.Frames(1);
        }
    }
}
