/*
 * Starts a game with RunningGame, opens the player lists and checks what they show while players,
 * scores, levels and teams change. Most tests join as "Me", wait until the list button exists,
 * open the lists through it and add players straight to the client's container. The screens take
 * up such changes only as frames run, so a test lets frames pass before it reads them. Shown turns
 * the open lists into strings that can be compared, and Add and Score prepare the players.
 */
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.SocialScreens;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.SocialScreens;

public sealed class PlayerListsTest : IDisposable
{
    /// <summary>
    /// The test framework creates a new instance of this class for each test, so no two tests share
    /// a game.
    /// </summary>
    readonly RunningGame run = new();

    public void Dispose() => run.Dispose();

    static QBNetworkGame Game => QBGameControllerBase.Game;

    /// <summary>
    /// One string for each list, in the order of the screen objects, such as "Blue Team 2: 1Me
    /// 2Ann". Rank and name are joined without a space, and a list without rows keeps the space
    /// after its colon. It fails if no lists are open.
    /// </summary>
    static string[] Shown => [.. Scenes.FindFirst<PlayerLists>()!.Object.GetAllBelow<PlayerList>()
        .Select(list =>
            $"{list.TeamName.Value} {list.PlayerCount.Value}: {string.Join(' ', list.Object.GetAllBelow<PlayerElement>().Select(row => row.Rank.Value + row.PlayerName.Value))}")];

    [Fact]
    public void PlayerLists_PlayersScoresAndTeamsChange_AreUpdated()
    {
        run.Join("Me");
        run.Until(static () => Scenes.FindFirst<PlayerListButton>() != null);
        Add(10, "Ann", QBTeam.Blue);
        Scenes.FindFirst<PlayerListButton>()!.CreatePlayerList();
        run.Frames(2);
        Assert.Equal(["Blue Team 2: 1Me 2Ann", "Red Team 0: "], Shown);

        Game.WinningConditionManager.CreateWinnerCondition(place => new FlagReached(place));
        Game.WinningConditionManager.CreateWinnerCondition(place => new KillLimit(place, 10));
        // Actors 100 to 139 become P0 to P39, so actor 120 below is P20.
        for (int i = 0; i < 40; i++)
            Add(100 + i, $"P{i}", QBTeam.Red);
        Score(10, 2, QBTeam.Blue);
        Score(120, 7, QBTeam.Red);
        run.Frames(2);
        Assert.Equal(2, Shown.Length);
        // Red leads with 7 kills to 2 and moves to the front. P20 is first through these kills,
        // while P0 and P1 have none and keep the order in which they were added.
        Assert.StartsWith("Red Team 40: 1P20 2P0 3P1 ", Shown[0]);
        Assert.Equal("Blue Team 2: 1Ann 2Me", Shown[1]);

        Game.QBPlayerContainer.UpdateTeam(120, QBTeam.Blue);
        Game.QBPlayerContainer.Remove(10);
        run.Frames(2);
        // Blue had Me and Ann. P20 comes and Ann goes, so the count is 2 again. The cut after 11
        // characters leaves out the rows, whose order does not matter here.
        Assert.Equal("Blue Team 2", Shown.Single(list => list.StartsWith("Blue", StringComparison.Ordinal))[..11]);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>New players used to have level 1 in open lists until something else changed.</summary>
    [Fact]
    public void PlayerLists_LevelArrivesLater_ShowBadge()
    {
        run.Join("Me");
        run.Until(static () => Scenes.FindFirst<PlayerListButton>() != null);
        Scenes.FindFirst<PlayerListButton>()!.CreatePlayerList();
        // Added after the lists have opened, so that the row has to be made in an open list.
        Add(10, "Ann", QBTeam.Blue);
        run.Frames(2);
        var lists = Scenes.FindFirst<PlayerLists>()!;
        lists.ShowPlayer(Game.QBPlayerContainer[10]);
        // Row 1 is Ann, as "Me" joined first and nobody has scored. The popup has a badge of its
        // own, which must follow the level as well.
        var badges = new[] { lists.Object.GetAllBelow<PlayerElement>()[1].Badge, Scenes.FindFirst<PlayerSocialPopup>()!.Badge };
        run.Until(() => Array.TrueForAll(badges, badge => badge.LevelImage.Enabled));
        var before = badges[0].LevelImage.Sprite;
        Game.QBPlayerContainer[10].Level = 5;
        run.Until(() => Array.TrueForAll(badges, badge => badge.LevelImage.Sprite != before), seconds: 10);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Otherwise, players who want to refuse a friend request could accept it.</summary>
    [Fact]
    public void PlayerSocialPopup_PlayerLeaves_ButtonsStayInPlace()
    {
        run.Join("Me");
        run.Until(static () => Scenes.FindFirst<PlayerListButton>() != null);
        Scenes.FindFirst<PlayerListButton>()!.CreatePlayerList();
        Add(10, "Ann", QBTeam.Blue);
        run.Frames(2);
        Scenes.FindFirst<PlayerLists>()!.ShowPlayer(Game.QBPlayerContainer[10]);
        // Until it has opened.
        run.Frames(20);
        var popup = Scenes.FindFirst<PlayerSocialPopup>()!;
        // Taken before Ann leaves. Place reads the position anew at each call, so the comparison
        // below is exact and fails if the text about the absence pushes the button up or down.
        float before = Place();
        Game.QBPlayerContainer.Remove(10);
        run.Frames(2);
        Assert.True(popup.IsAwayTextObject.ActiveSelf);
        Assert.Equal(before, Place());

        float Place() => popup.AddFriendButton.Rect.ScreenPosition.Y;
    }

    /// <summary>The lists move to the left for the popup. On narrow screens of builders, half of the names disappeared.</summary>
    [Theory]
    [InlineData(1024, 768)]
    [InlineData(1280, 800)]
    [InlineData(1280, 720)]
    public void PlayerLists_PopupOpens_StayOnScreen(int width, int height)
    {
        (Screen.Width, Screen.Height) = (width, height);
        run.Join("Me", QBGameMode.Edit);
        run.Until(static () => Scenes.FindFirst<PlayerListButton>() != null);
        Scenes.FindFirst<PlayerListButton>()!.CreatePlayerList();
        Add(10, "Ann", QBTeam.Blue);
        run.Frames(20);
        var lists = Scenes.FindFirst<PlayerLists>()!;
        float before = Left();
        lists.ShowPlayer(Game.QBPlayerContainer[10]);
        run.Frames(50);
        // The left edge has to move by at least 10 pixels but may leave the screen by no more than
        // one. If it was at 200, for example, anything from -1 to 190 passes.
        Assert.InRange(Left(), -1, before - 10);
        Assert.Empty(run.TakeErrors());

        float Left() => lists.TopGrid.Rect.ToScreen(lists.TopGrid.Rect.Min).X;
    }

    /// <summary>The first key selected the invisible area around the lists, so that Return closed them.</summary>
    [Fact]
    public void PlayerLists_TabPressed_SelectsPlayer()
    {
        run.Join("Me");
        run.Until(static () => Scenes.FindFirst<PlayerListButton>() != null);
        Scenes.FindFirst<PlayerListButton>()!.CreatePlayerList();
        Add(10, "Ann", QBTeam.Blue);
        run.Frames(20);
        // Press and release each get a frame of their own, so that the interface sees both.
        Input.FeedKey(Key.Tab, true);
        run.Frames(1);
        Input.FeedKey(Key.Tab, false);
        run.Frames(1);
        // The selected object may be a part of the row, so the row is looked for upwards from it.
        Assert.NotNull(Interface.Selected.OrNull()?.FindAbove<PlayerElement>());
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void PlayerLists_KeyHeld_AreShown()
    {
        run.Join("Me");
        run.Until(() => QBGameControllerBase.IsInitialized);
        // Outside the lobby state, holding Tab shows the lists without the button. The state must
        // still be false after the key is released.
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        run.Frames(5);
        Input.FeedKey(Key.Tab, true);
        run.Frames(3);
        Assert.NotNull(Scenes.FindFirst<PlayerLists>());
        // The lists are only looked at while the key is held, so the cursor must stay locked.
        Assert.True(Input.CursorLocked);
        Input.FeedKey(Key.Tab, false);
        run.Until(static () => Scenes.FindFirst<PlayerLists>() == null);
        Assert.False(QBGameControllerBase.PlayModeUI!.InLobbyState);
    }

    /// <summary>
    /// Changes only the client's container; the server does not know these players. The actor
    /// number is passed twice, so it has to be unique within a test.
    /// </summary>
    static void Add(int actor, string name, QBTeam team)
    {
        Game.QBPlayerContainer.Add(new QBPlayer(actor, actor, "", BuildTarget.StandAlone, new() { UserName = name },
            isReady: false) { Team = team });
        Game.QBPlayerContainer.SetPlayerReady(actor);
    }

    /// <summary>
    /// The team is passed separately from the player's own, so callers have to give the one the
    /// player is in.
    /// </summary>
    static void Score(int actor, int kills, QBTeam team) =>
        Game.GameStatCounterManager.Apply(new(actor, team, GameStatCounterType.Kill, kills, 0, true, false));
}
