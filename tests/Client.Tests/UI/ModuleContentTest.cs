/*
 * Plays through a short session to check that a module can add a notification, a menu button, a
 * window and a part of the death screen. Ranks supplies these elements, and its nested components
 * serve as markers that the test searches for in the scenes. The steps build on each other: the
 * player walks, opens the menu and the window, closes it and dies.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.UI;

/// <summary>Adds a module after all others, whose elements must appear on their screens.</summary>
public sealed class ModuleContentTest : IDisposable
{
    readonly RunningGame run = new();

    /// <summary>
    /// The scenes are registered globally, so the default ones are registered again after the game
    /// has ended.
    /// </summary>
    public void Dispose()
    {
        run.Dispose();
        GameScenes.Register();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ModuleContent_AddedLast_AppearsInItsSlots(bool touch)
    {
        // This has to come before joining, so that the screens are created with the additional
        // module.
        GameScenes.Register(() => [.. ModuleContents.Create(), new Ranks()], touch);
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        run.Until(() => QBGameControllerBase.LocalPlayer.PlayAvatar?.IsOnFoot == true);
        NotificationController.PushNotification(NotificationType.SpinReady, NotificationLifetime.High);
        // The posted type matches the one of RankNotice, so the module's card is what appears.
        run.Until(() => Scenes.FindFirst<RankNotice>() is not null);

        QBGameControllerBase.PlayModeUI!.InLobbyState = true;
        run.Frames(3);
        var button = Scenes.FindFirst<InGameMenu>()!.Object.Find("Ranks")!;
        // The position 25 places the button directly before this one, although its module comes
        // last.
        Assert.Equal("Change team", button.Parent!.Children[button.SiblingIndex + 1].Name);
        // A conditional button stays hidden until it reports that it is available.
        Assert.False(button.ActiveSelf);
        button.Get<RankButton>()!.IsAvailable = true;
        run.Frames(2);
        button.Get<Button>()!.Click();
        run.Until(() => Scenes.FindFirst<RankPage>() is not null);

        Scenes.FindFirst<RankPage>()!.FindAbove<IUIStack>()!.Pop();
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.KillSelf();
        run.Until(() => Scenes.FindFirst<DeathUIBoostMenuController>() is not null);
        string[] order = ["Where", "Tier", "Buttons"];
        // Intersect keeps the order of the children and ignores any others, so this checks the
        // relative order: the tier at 50 belongs between the other two.
        Assert.Equal(order, Scenes.FindFirst<DeathUIBoostMenuController>()!.Object.Children.Select(part => part.Name).Intersect(order));
        Assert.Empty(run.TakeErrors());
    }

    sealed class Ranks : ModuleContent
    {
        internal override void FillScreens(ModeScreens screens) =>
            screens.Notices.Earned.Add(Notice.Card("Level", new RankNotice { Type = NotificationType.SpinReady },
                new Label("Text") { Text = "Up!" }), show => show.Post(NotificationType.SpinReady));

        internal override void FillPlay(PlayModeScreens screens)
        {
            screens.AddWindow(new Panel("RankPage") { Anchor = Anchor.Center, Components = { new RankPage() } });
            // The click is connected to the window by its type, so the button needs no reference
            // to the page added above.
            screens.MenuButtons.Add(new PushButton("Ranks") { Components = { new RankButton() } }.Calls<SharedWindows>(
                windows => windows.Open<RankPage>()), at: 25);
            screens.Death.Add(new Label("Tier") { Text = "Tier 1" }, at: 50);
        }
    }

    sealed class RankPage : Component;

    sealed class RankButton : Component, IConditionalButton
    {
        public bool IsAvailable { get; set; }
    }

    sealed class RankNotice : Notification
    {
        public override NotificationLifetime Lifetime => NotificationLifetime.High;
    }
}
