/*
 * Checks what a player sees above the head of another who writes or speaks in the nearby chat. The
 * other player is a `SimulatedClient` on the same server: it sends messages and poses, and the
 * tests wait until the real client shows the effect. Each test has its own local `Stand`, which
 * places the other player and returns only when the client has caught up, so what follows doesn't
 * depend on timing.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.SocialScreens;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.SocialScreens;

public sealed class BubbleTest : IDisposable
{
    readonly RunningGame run = new();

    public void Dispose() => run.Dispose();

    /// <summary>
    /// False as well while no handler can be found, since null is not equal to true.
    /// </summary>
    static bool IsWritingSeen => Scenes.FindFirst<SayChatBubbleHandler>()?.Sign.Enabled == true;

    static string Bubbles => string.Join(", ",
        Scenes.FindFirst<ChatBubbleController>()!.Object.GetAllBelow<ChatBubble>().Select(bubble => bubble.MessageComponent.Value));

    [Fact]
    public void NearbyChat_SpeakerInRange_IsShownAboveHead()
    {
        run.Join();
        run.Until(static () => Scenes.FindFirst<ChatBubbleController>() != null);
        using var other = SimulatedClient.Join(run.Server, "Two");
        run.Until(() => QBGameControllerBase.Game.QBPlayerContainer.ContainsKey(other.Actor));
        var place = QBGameControllerBase.WOCM.GetWorldObjectClient(QBGameControllerBase.LocalPlayer.WoId)!.WorldPosition;

        Stand(5);
        other.Send(new SetSayChatBubbleVisible(new() { { "V", true } }));
        run.Until(static () => IsWritingSeen);
        other.Send(new SetSayChatBubbleVisible(new() { { "V", false } }));
        run.Until(static () => !IsWritingSeen);
        Say("<b>Hi</b> there");
        run.Until(static () => Bubbles == "Hi there");
        var bubble = Scenes.FindFirst<ChatBubble>()!;
        float width = bubble.Rect.Width;
        // Measures the bubble for another text without showing that text: the width grows by more
        // than 50, while the message stays "Hi there".
        bubble.PerformManualSize("Something longer than that");
        run.Frames(1);
        Assert.True(bubble.Rect.Width > width + 50);
        Assert.Equal("Hi there", Bubbles);
        // At a distance of 5 the message arrived; 17 is out of range.
        Stand(17);
        Say("Far away");
        run.Frames(20);
        // The log keeps the markup that the bubble leaves out, and the distant message is missing
        // from it.
        Assert.Equal(["<b>Hi</b> there"], QBGameControllerBase.ChatLog.Lines.Select(line => line.Text));
        other.Dispose();
        run.Until(static () => Bubbles == "");
        Assert.Empty(run.TakeErrors());

        void Stand(float distance)
        {
            var goal = place + new Vector3(distance, 0, 0);
            other.ReportPose(goal, TransformPackageType.Stop);
            // Waits for the distance that the client itself measures, as the reported pose takes
            // some frames to arrive. A tolerance of 0.5 is enough to tell 5 from 17.
            run.Until(() => MathF.Abs(SocialScreensModule.DistanceTo(QBGameControllerBase.Game.QBPlayerContainer[other.Actor])
                - distance) < 0.5f);
        }

        void Say(string text) => other.Send(new PostChatMsg(QBGameMsgType.SayChat, new(0, text)));
    }

    /// <summary>Builders are inactive behind the camera. The sign used to be missing when they came into view again.</summary>
    [Fact]
    public void Writing_BuilderWasOutOfView_IsShown()
    {
        run.Join("One", QBGameMode.Edit);
        using var other = SimulatedClient.Join(run.Server, "Two", QBGameMode.Edit);
        run.Until(() => QBGameControllerBase.WOCM.GetWorldObjectClient(other.AvatarId) is not null);
        Stand(8);
        other.Send(new SetSayChatBubbleVisible(new() { { "V", true } }));
        run.Until(static () => IsWritingSeen);
        // A negative distance is behind the camera.
        Stand(-20);
        Assert.False(IsWritingSeen);
        Stand(8);
        run.Frames(2);
        Assert.True(IsWritingSeen);
        Assert.Empty(run.TakeErrors());

        void Stand(float ahead)
        {
            var eyes = MainCameraManager.Instance.Transform;
            other.ReportPose(eyes.Position + eyes.Forward * ahead - new Vector3(0, 1, 0), TransformPackageType.Stop);
            // Waits until the builder is active in front of the camera (8) or inactive behind it
            // (-20).
            run.Until(() => QBGameControllerBase.WOCM.GetWorldObjectClient(other.AvatarId)!.SceneObject.IsActive == ahead > 0);
        }
    }
}
