/*
 * Checks the friend buttons in the rows of the player lists and the dot on the list button, with
 * simulated clients on the same server as the other players. Requests travel through the server,
 * so tests wait with Until for the buttons or the dot to change. Rows finds the rows of a name,
 * Row insists on exactly one, and Buttons turns the active buttons of a row into text for
 * comparison.
 */
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.SocialScreens;
using Pavuro.Client.Tests.Session;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.SocialScreens;

public sealed class PlayerRowsTest
{
    [Fact]
    public void PlayerRow_FriendButtons_WorkUntilFriendListIsFull()
    {
        using var run = new RunningGame();
        using var ann = Pavuro.Server.Tests.SimulatedClient.Join(run.Server, "Ann");
        // Has the same name as the player and takes the part of their second window, so two rows
        // are called "Me".
        using var window = Pavuro.Server.Tests.SimulatedClient.Join(run.Server, "Me");
        run.Join("Me");
        run.Until(static () => Scenes.FindFirst<PlayerListButton>() != null && QBGameControllerBase.Game.Players.Count == 3);
        Scenes.FindFirst<PlayerListButton>()!.CreatePlayerList();
        run.Until(static () => Rows("Me").Count == 2);
        // Neither the player nor their other window.
        Assert.All(Rows("Me"), static row => Assert.Equal(("", false), (Buttons(row), row.PlayerNameAndScoreButton.Interactable)));
        Assert.Equal("Add friend", Buttons("Ann"));

        int limit = BadgeManager.GetFriendsLimit(QBGameControllerBase.LocalPlayer.Level);
        var friends = QBGameControllerBase.Game.Friends;
        Row("Ann").State!.RequestFriendship.Click();
        run.Until(() => Buttons("Ann") == "Withdraw request");
        Row("Ann").State!.PendingFriendship.Click();
        run.Until(() => Buttons("Ann") == "Add friend");

        // Both may ask at the same moment. A click that is a little late must not refuse.
        float place = Row("Ann").State!.RequestFriendship.Rect.ScreenPosition.X;
        ann.Ask(new RequestFriendship(QBGameControllerBase.LocalPlayer.ProfileID));
        run.Until(() => Buttons("Ann") == "Accept friendship, Refuse");
        // Gives the layout a frame to place the buttons that have just appeared.
        run.Frames(1);
        // The accept button must stand where the request button was, within one pixel, so that a
        // late click accepts.
        Assert.Equal(place, Row("Ann").State!.AcceptFriendRequest.Rect.ScreenPosition.X, 1f);
        Row("Ann").State!.Cancel.Click();
        run.Until(() => Buttons("Ann") == "Add friend");

        // Fills the client's own list up to the limit for the player's level. The message is
        // expected straight after the click, without a frame or an answer from the server.
        for (int i = 0; i < limit; i++)
            friends.AddFriend(1000 + i, QBGameControllerBase.LocalPlayer.ProfileID, 1000 + i, FriendStatus.Accepted);
        Row("Ann").State!.RequestFriendship.Click();
        Assert.Contains(QBGameControllerBase.ChatLog.Lines, static line => line.Text == "Your friendlist is full");
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void FriendRequest_WithdrawnAndRepeated_ShowsDotAgain()
    {
        using var run = new RunningGame();
        using var ann = Pavuro.Server.Tests.SimulatedClient.Join(run.Server, "Ann");
        run.Join("Me");
        run.Until(static () => Scenes.FindFirst<PlayerListButton>() != null && QBGameControllerBase.Game.Players.Count == 2);
        var dot = Scenes.FindFirst<PlayerListButton>()!.Notification;
        ann.Ask(new RequestFriendship(QBGameControllerBase.LocalPlayer.ProfileID));
        run.Until(() => dot.ActiveSelf);
        // Ann takes back her own request. Its key is read from the player's pending requests,
        // where Single also proves that there is just one.
        ann.Send(new RejectFriendship(QBGameControllerBase.Game.Friends.Pending.Keys.Single()));
        run.Until(() => !dot.ActiveSelf);
        ann.Ask(new RequestFriendship(QBGameControllerBase.LocalPlayer.ProfileID));
        run.Until(() => dot.ActiveSelf);
        Assert.Empty(run.TakeErrors());
    }

    [Theory]
    [InlineData(999, "999")]
    [InlineData(2400, "2K")]
    [InlineData(1_234_567, "1M")]
    public void FormatXP_AnyAmount_IsShort(int amount, string text) => Assert.Equal(text, PlayerStatusPopup.FormatXP(amount));

    /// <summary>
    /// Empty while no lists are open, so that Until can call it before they appear.
    /// </summary>
    static List<PlayerElement> Rows(string name) =>
        Scenes.FindFirst<PlayerLists>()?.Object.GetAllBelow<PlayerElement>().FindAll(row => row.PlayerName.Value == name) ?? [];

    /// <summary>
    /// Throws for no row and for several, so it does not suit "Me" in the first test, where the
    /// rows are passed to Buttons one by one.
    /// </summary>
    static PlayerElement Row(string name) => Rows(name).Single();

    static string Buttons(string name) => Buttons(Row(name));

    /// <summary>
    /// Names follow the order of the array, not of the screen, as in "Accept friendship, Refuse". A
    /// row without an active button gives an empty string.
    /// </summary>
    static string Buttons(PlayerElement row)
    {
        var state = row.State!;
        return string.Join(", ", new[] { state.RequestFriendship, state.PendingFriendship, state.AcceptFriendRequest, state.Cancel,
            state.ManageUserButton }.Where(static button => button.Object.ActiveSelf).Select(static button => button.Object.Name));
    }
}
