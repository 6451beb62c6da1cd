/*
 * Drives the avatar editor in a real client session: selecting, resetting and buying avatars,
 * opening the accessory shop, and clicking on the body to build. Most tests join as "One" in the
 * editor mode and wait until the stand of the avatar row has bodies, since these arrive only after
 * joining. They then act through the row, its slots or the stand, and run frames until the
 * animation or the server's answer has come through. The selected avatar is checked on both sides,
 * as the index shown on the stand and as the number in the server's profile.
 */
using System.Numerics;
using Pavuro.Client.Accessories;
using Pavuro.Client.AvatarEditor;
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.Themes;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.AvatarEditor;

public sealed class AvatarStandTest : IDisposable
{
    readonly RunningGame run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void AvatarRow_AvatarSelected_BecomesActive()
    {
        run.Join("One", QBGameMode.CharacterEditor);
        run.Until(() => Scenes.FindFirst<AvatarRow>()?.Stand.Bodies.Count > 0);
        var row = Scenes.FindFirst<AvatarRow>()!;
        var (stand, slots) = (row.Stand, row.Object.GetAllBelow<AvatarSlot>());
        // The bodies are sorted by id. Later checks rely on this order when they address a body by
        // index.
        Assert.Equal(stand.Bodies.Select(body => body.Id).Order(), stand.Bodies.Select(body => body.Id));
        Assert.Equal([true, false, false, false], stand.Bodies.Select(body => body.Visible));
        // The shown body stands on the platform. The others are hidden and parked 50 units away,
        // so that they can't get in the way of clicks.
        Assert.Equal([0, 50, 50, 50], stand.Bodies.Select(body => MathF.Round(Vector3.Distance(stand.Place, body.WorldPosition))));

        // The soft lighting is still active after the images were taken.
        var theme = Scenes.FindFirst<Theme>()!;
        Assert.Equal(("Normal", 0.3f, true), (theme.Identifier, theme.Skybox.Sun.Intensity, theme.IsActive));

        // Another avatar is selected during the animation.
        slots[1].Choose();
        // The next choice has to fall into the running animation, so the test runs only some
        // frames instead of waiting for the end.
        run.Frames(20);
        slots[2].Choose();
        // Avatars are counted from 1 in the profile but from 0 on the stand, so slots[2] becomes
        // active avatar 3.
        run.Until(() => ActiveAvatar == 3);
        // It slides in from the side, in the shorter direction.
        run.Until(() => stand.Bodies[2].WorldPosition == stand.Place && stand.Bodies.Count(body => body.Visible) == 1);
        // The scale also changes during the animation and must return to 1, within 0.001 for
        // rounding.
        run.Until(() => stand.Bodies.All(body => MathF.Abs(body.Scale.X - 1) < 0.001f));

        // Resetting replaces the body at the same position.
        int before = stand.Shown.Id;
        row.Reset();
        var window = Scenes.FindFirst<ResetAvatarHandler>()!;
        // The window doesn't let players accept at once, so accepting has to wait for the button.
        run.Until(() => window.AcceptButton.Interactable);
        window.Accept();
        // The replacement is complete when the slot holds a new body and the old one is gone from
        // the world. Checking just one of them could pass halfway.
        run.Until(() => stand.Bodies[2].Id != before && QBGameControllerBase.WOCM.GetWorldObjectClient(before) == null);
        Assert.Equal((2, 4, true), (stand.ShownIndex, stand.Bodies.Count, stand.Shown.Visible));
        Assert.Equal(3, ActiveAvatar);

        // It used to be last when the player returned.
        run.Leave();
        // The second session has the same name and so the same profile, in which avatar 3 is
        // active. The stand must therefore open at index 2.
        run.Join("One", QBGameMode.CharacterEditor);
        run.Until(() => Scenes.FindFirst<AvatarRow>()?.Stand.Bodies.Count > 0);
        Assert.Equal(2, Scenes.FindFirst<AvatarRow>()!.Stand.ShownIndex);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>At low frame rates, a double click on the button also changed the size of an accessory before one was selected.</summary>
    [Fact]
    public void AccessoryShop_JustOpened_HidesPages()
    {
        run.Join("One", QBGameMode.CharacterEditor);
        run.Until(() => Scenes.FindFirst<AvatarRow>()?.Stand.Bodies.Count > 0);
        Scenes.FindFirst<DesktopAvatarEditModeController>()!.Activate(ActivateUIElement.AvatarAccessoryShop);
        var shop = Scenes.FindFirst<AccessoryShop>()!;
        // Right after opening, with no frame run in between, only the waiting sign may be active.
        // The shelf follows later, and the page needs a selected accessory.
        Assert.Equal((true, false, false), (shop.Waiting.IsActive, shop.Shelf.IsActive, shop.Page.Object.IsActive));
        run.Until(() => shop.Shelf.IsActive);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The click that brought the window to the front added a cube to the avatar.</summary>
    [Fact]
    public void ClickOnBody_ActivatesWindow_AddsNoCube()
    {
        run.Join("One", QBGameMode.CharacterEditor);
        run.Until(() => Scenes.FindFirst<AvatarRow>()?.Stand.Bodies.Count > 0);
        var body = Scenes.FindFirst<AvatarRow>()!.Stand.Shown;
        run.Frames(20);
        Click();
        run.Frames(100);
        // Counted after a first click and 100 frames, so whatever that click did is already
        // included in the number.
        int before = CountCubes();
        Input.FeedFocus(false);
        run.Frames(2);
        // The click follows directly after the focus returns, like one that activates the window.
        Input.FeedFocus(true);
        Click();
        Assert.Equal(before, CountCubes());
        // Real time has to pass here, not just frames. The same click then adds exactly one cube,
        // which proves that the earlier one hit the body and was ignored because of the focus.
        Thread.Sleep(300);
        run.Frames(1);
        Click();
        Assert.Equal(before + 1, CountCubes());
        Assert.Empty(run.TakeErrors());

        int CountCubes() => body.AttachedParts.Sum(part => part.CubeCount);

        // Aims 1.2 units above the body's position, because that position is not a good target
        // itself. The pointer gets a frame to arrive before the press, and press and release fall
        // into separate frames so that both are noticed.
        void Click()
        {
            var middle = MainCameraManager.Instance.MainCamera.WorldToScreen(body.WorldPosition + 1.2f * Vector3.UnitY);
            Input.FeedPointer(new(middle.X, middle.Y));
            run.Frames(1);
            Input.FeedKey(Key.MouseLeft, true);
            run.Frames(1);
            Input.FeedKey(Key.MouseLeft, false);
            run.Frames(2);
        }
    }

    /// <summary>The avatar that the player had selected since was replaced instead, and the reset one disappeared.</summary>
    [Fact]
    public void ResetAvatar_ArrivesAfterAnotherWasSelected_ReplacesFormerBody()
    {
        run.Join("One", QBGameMode.CharacterEditor);
        run.Until(() => Scenes.FindFirst<AvatarRow>()?.Stand.Bodies.Count > 0);
        var row = Scenes.FindFirst<AvatarRow>()!;
        // The bodies are copied to an array, because the stand's own list changes when the new
        // body arrives.
        var (slots, before) = (row.Object.GetAllBelow<AvatarSlot>(), row.Stand.Bodies.ToArray());
        row.Reset();
        var window = Scenes.FindFirst<ResetAvatarHandler>()!;
        run.Until(() => window.AcceptButton.Interactable);
        // While the room is paused, the reset can't be answered. This leaves time to dismiss the
        // waiting window and choose another avatar before the new body arrives at the end of the
        // block.
        using (run.PauseRoom())
        {
            window.Accept();
            run.Frames(5);
            // After a while, players can stop waiting.
            Scenes.FindFirst<PleaseWaitPopup>()!.LeaveButton.Object.SetActive(true);
            Scenes.FindFirst<PleaseWaitPopup>()!.LeaveButton.Click();
            row.Choose(slots[2]);
        }
        // Slot 0 was reset and must get the new body, although slot 2 is shown by now and has to
        // keep its own.
        run.Until(() => row.Stand.Bodies[0] != before[0]);
        Assert.Equal((2, before[2]), (row.Stand.ShownIndex, row.Stand.Shown));
        // Returning to the reset avatar shows that its new body can take the platform like any
        // other.
        row.Choose(slots[0]);
        run.Until(() => ActiveAvatar == 1);
        run.Until(() => row.Stand.Shown.WorldPosition == row.Stand.Place && row.Stand.Bodies.Count(body => body.Visible) == 1);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// Not every server sends the response to the purchase first. If a server is slow, players can buy another avatar in the meantime.
    /// </summary>
    [Fact]
    public void BoughtAvatars_ArriveBeforeResponses_AreAdded()
    {
        run.Join("One", QBGameMode.CharacterEditor);
        run.Until(() => Scenes.FindFirst<AvatarRow>()?.Stand.Bodies.Count > 0);
        var row = Scenes.FindFirst<AvatarRow>()!;
        // Counts the bodies in the whole world, including those that the stand doesn't know yet.
        int CountBodies() => QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBBody>().Count();
        int before = CountBodies();
        foreach (var offer in QBGameControllerBase.Game.AvatarShopRepository.Items.Take(2))
            QBGameControllerBase.OperationRequests.Purchase(new(QBProductType.Avatar, new(Avatar: offer.AvatarID)));
        // Both bodies must be in the world before anyone waits for them, which is the order under
        // test.
        run.Until(() => CountBodies() == before + 2);
        // Each call has to find a different body that is already there. The stand grows from 4 to
        // 6, and the last one, at index 5, is shown.
        for (int i = 0; i < 2; i++)
            row.AwaitBody(row.Add, isRequested: true);
        run.Until(() => row.Stand.Bodies.Count == 6, seconds: 10);
        Assert.Equal(5, row.Stand.ShownIndex);
    }

    [Fact]
    public void AvatarCarousel_SelectionReverted_ReversesAnimation()
    {
        run.Join("One", QBGameMode.CharacterEditor);
        run.Until(() => Scenes.FindFirst<AvatarRow>()?.Stand.Bodies.Count > 0);
        var stand = Scenes.FindFirst<AvatarRow>()!.Stand;
        // With four avatars, 1 and 3 are the neighbours of 0 on either side, so both directions
        // are covered.
        foreach (int next in (int[])[1, 3])
        {
            stand.TurnTo(next);
            run.Frames(3);
            stand.TurnTo(0);
            var seen = new HashSet<QBBody>();
            // The condition also collects the bodies that are visible at each check. If the way
            // back led around the whole circle, other bodies than the two involved would turn up.
            run.Until(() =>
            {
                seen.UnionWith(stand.Bodies.Where(body => body.Visible));
                return stand.Shown.WorldPosition == stand.Place && stand.Bodies.Count(body => body.Visible) == 1;
            });
            Assert.Equal([stand.Bodies[0], stand.Bodies[next]], seen.OrderBy(body => body.Id));
        }
    }

    /// <summary>The first one stayed in front of the other, invisible. Clicks on the head and most other parts then did nothing.</summary>
    [Fact]
    public void TwoAvatars_SelectedQuickly_OnlySecondIsOnPlatform()
    {
        run.Join("One", QBGameMode.CharacterEditor);
        run.Until(() => Scenes.FindFirst<AvatarRow>()?.Stand.Bodies.Count > 0);
        var stand = Scenes.FindFirst<AvatarRow>()!.Stand;
        stand.TurnTo(2);
        run.Frames(1);
        // The first turn has run for only one frame, so body 2 is still on its way in and must be
        // sent back to its parking place.
        stand.TurnTo(1);
        run.Until(() => stand.Shown.Visible && stand.Bodies.Count(body => body.Visible) == 1);
        Assert.Equal([50, 0, 50, 50], stand.Bodies.Select(body => MathF.Round(Vector3.Distance(stand.Place, body.WorldPosition))));
    }

    /// <summary>
    /// From 1 to 3 of 5 takes two steps forward or three back, so forward wins. From 1 to 4 it is
    /// three against two. With 4 avatars, 1 to 3 is a tie of two steps each, which goes backward.
    /// </summary>
    [Theory]
    [InlineData(1, 3, 5, true)]
    [InlineData(1, 4, 5, false)]
    [InlineData(0, 3, 5, false)]
    [InlineData(1, 3, 4, false)]
    public void AvatarCarousel_TwoDirections_ChoosesTheShorter(int from, int to, int count, bool isForward) =>
        Assert.Equal(isForward, AvatarCarousel.GoesForward(from, to, count));

    /// <summary>
    /// Read from the server's profile rather than the client, so waiting for it also proves that
    /// the selection has arrived there.
    /// </summary>
    int ActiveAvatar => run.Server.Profiles.Find("One")!.Value.ActiveAvatar;
}
