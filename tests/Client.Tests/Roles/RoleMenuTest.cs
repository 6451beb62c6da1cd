/*
 * Opens the class menu in a running game and checks choosing, trying, scrolling and previewing
 * classes. The usual world has one class that requires the first tier, next to the default class.
 * Open joins, shows the menu and selects that locked class, and the tests then press its buttons
 * or turn its wheel. Tests that need another world, team or list of classes join and open the menu
 * themselves. The menu and the front window are looked up again on each use, so they reflect what
 * is open at that moment.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Roles;
using Pavuro.Client.RoleScreens;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Roles;

/// <summary>Tests the class menu with a class that requires a tier, for a player without one.</summary>
public sealed class RoleMenuTest : IDisposable
{
    /// <summary>
    /// The class has no team, so it is offered whichever team the player gets.
    /// </summary>
    readonly RunningGame run = new(static options => options.SampleWorld = static () =>
    {
        var world = SmallIsland.Create();
        RoleBodies.CreateRole(world, new(0, 30, 0), Quaternion.Identity, QBTeam.None, body: 2, GamePassTier.Tier1);
        return world;
    });

    /// <summary>
    /// Only valid while the menu is open, since there is nothing to find otherwise.
    /// </summary>
    static SpawnRoleMenu Menu => Scenes.FindFirst<SpawnRoleMenu>()!;

    /// <summary>
    /// The last name on the stack belongs to the window in front.
    /// </summary>
    static string Front => Scenes.FindFirst<UIStack>()!.Names.Last();

    public void Dispose() => run.Dispose();

    [Fact]
    public void LockedRole_TriedForFree_CanBeClosedThenSelected()
    {
        Open("One");
        Menu.TryForFree();
        run.Until(() => Front == "RoleUnlocked");
        // Closes only the popup, so the menu below has to come back to the front.
        Scenes.FindFirst<SpawnRoleUnlockedPopupController>()!.Get<PopElement>()!.Pop();
        run.Frames(2);
        // The trial has unlocked the class, so its button now counts the tier as reached.
        Assert.Equal(("SpawnRoleMenu", true), (Front, Menu.ButtonController.IsReached));

        // The menu has to be ready again before a choice is made.
        run.Until(() => Menu.IsReady);
        Menu.OnSelectButtonPressed();
        run.Until(() => Front != "SpawnRoleMenu");
        // The requirement shows that the player has the locked class, not the default one.
        Assert.Equal(GamePassTier.Tier1, QBGameControllerBase.SpawnRoleDataMediatorLocal.TierRequirement.Value);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void RoleCarousel_SmallWheelTurns_AddUp()
    {
        Open("One");
        // Starting at index 1, three turns of 0.3 make 0.9 and change nothing. Another 0.1
        // completes a step to index 0. Then -0.4 is too little to go back, and 1 can't go below
        // the first class.
        int[] chosen = [.. ((float[])[0.3f, 0.3f, 0.3f, 0.1f, -0.4f, 1])
            .Select(turn =>
            {
                Menu.Carousel.OnScroll(new() { Wheel = new(0, turn) });
                return Menu.Carousel.SelectedIndex;
            })];
        Assert.Equal([1, 1, 1, 0, 0, 0], chosen);
    }

    /// <summary>With six or more classes, the last card on the screen was empty, and on wide screens several.</summary>
    [Fact]
    public void RoleCarousel_ManyRoles_DrawsAllInView()
    {
        run.Join("One");
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        // Twelve copies of one class are enough for a row that is wider than the screen. FindRoles
        // replaces the search for the classes of the world.
        Scenes.FindFirst<SharedWindows>()!.Open<SpawnRoleMenu>(static menu =>
            menu.FindRoles = static team => [.. Enumerable.Repeat(SpawnRole.Of(team)[0], 12)]);
        run.Frames(3);
        var carousel = Menu.Carousel;
        // The first, a middle and the last class cover both ends of the row.
        foreach (int selected in (int[])[0, 6, 11])
        {
            carousel.Select(selected);
            // The row has scrolled to the selected class.
            float end = Time.Now + 1.1f;
            run.Until(() => Time.Now > end);
            // Checked in both directions: cards in view have a preview, and cards outside have
            // none.
            Assert.All(carousel.Elements, role => Assert.Equal(IsInView(role.Rect), role.Previewer.Enabled));
            Assert.All(carousel.Elements.Where(role => IsInView(role.Rect)), role => Assert.True(role.Previewer.Picture.Enabled));
        }

        // A card counts as soon as part of it is on the screen, so its right edge must be past 0
        // and its left edge before the width.
        bool IsInView(Rect card) =>
            card.ToScreen(card.Max).X > 0 && card.ToScreen(card.Min).X < Screen.Width;
    }

    [Fact]
    public void LockedRole_SelectedByGuest_ShowsLockAndRejection()
    {
        // Without a name, the player joins as a guest.
        Open(null);
        var buttons = Menu.ButtonController;
        Assert.Equal((false, "Tier 1 Locked"), (buttons.SelectButton.Object.ActiveSelf, buttons.LockedTierButtonText.Value));
        Menu.OnSelectButtonPressed();
        run.Until(() => Front == "Notice");
        // After the rejection, the menu must not keep waiting for a class.
        Assert.False(Menu.Switch.IsWaiting);
    }

    /// <summary>
    /// Strong classes require a tier. If builders removed all other spawn points, nobody could start and collect crystals for it.
    /// </summary>
    [Theory]
    [InlineData(GamePassTier.Tier2, GamePassTier.Tier1, true)]
    [InlineData(GamePassTier.Tier2, GamePassTier.Tier0, false)]
    public void NoOtherSpawnPoints_AllRolesRequireTier_OffersDefaultRole(GamePassTier blue, GamePassTier red, bool isOffered)
    {
        // The world of this class has start points for teams, so this needs a restart with another
        // one.
        run.RestartWith(() =>
        {
            var world = SmallIsland.Create();
            // Copied to an array first, because the loop removes objects from the list it would
            // otherwise go through.
            foreach (var start in world.Objects.Where(static start => start.StartingTeam is not null).ToArray())
                world.Remove(start);
            foreach (var (team, tier) in (ReadOnlySpan<(QBTeam, GamePassTier)>)[(QBTeam.Blue, blue), (QBTeam.Red, red)])
                RoleBodies.CreateRole(world, new(0, 8, 4 * (int)team), Quaternion.Identity, team, body: 2, tier);
            return world;
        });
        run.Join("One");
        run.Until(static () => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        // The result is the same for both teams. If red has a class without a tier, blue isn't
        // offered the default class either, although its own class requires one.
        Assert.Equal((isOffered, isOffered), (SpawnRole.Of(QBTeam.Blue)[0].IsUsual, SpawnRole.Of(QBTeam.Red)[0].IsUsual));

        Scenes.FindFirst<SharedWindows>()!.Open<SpawnRoleMenu>(static menu => menu.SelectedTeam = QBTeam.Red);
        run.Frames(3);
        run.Until(static () => Menu.IsReady);
        Menu.OnSelectButtonPressed();
        run.Until(static () => QBGameControllerBase.PlayModeUI is { InLobbyState: false }
            && QBGameControllerBase.LocalPlayer.PlayAvatar is { CurrentState: AvatarRuntimeState.Playing });
        Assert.Equal(QBTeam.Red, QBGameControllerBase.LocalPlayer.Team);
        // The classes stand at a height of 8, so the player has started near them and hasn't
        // fallen off the island.
        Assert.InRange(QBGameControllerBase.LocalPlayer.PlayAvatar!.WorldPosition.Y, 5, 9);
    }

    [Fact]
    public void TeamChange_SameRole_StartsAtNewTeam()
    {
        Open("One");
        var team = QBGameControllerBase.LocalPlayer.Team == QBTeam.Blue ? QBTeam.Red : QBTeam.Blue;
        Menu.SelectedTeam = team;
        // Index 0 is the default class, which the player already has. So only the team changes.
        Menu.Carousel.Select(0);
        Menu.OnSelectButtonPressed();
        run.Until(() => QBGameControllerBase.PlayModeUI is { InLobbyState: false });
        // Red starts at positive X and blue at negative X, so the position tells the team whose
        // start was used.
        float x = ((QBAvatar)QBGameControllerBase.WOCM.GetWorldObjectClient(QBGameControllerBase.LocalPlayer.WoId)!).WorldPosition.X;
        Assert.Equal((team, team), (QBGameControllerBase.LocalPlayer.Team, x > 0 ? QBTeam.Red : QBTeam.Blue));
    }

    [Fact]
    public void TeamChange_PreviewInMenu_ShowsNewTeamColor()
    {
        run.Join("One");
        // The team is assigned after joining, so it can be missing or None at first.
        run.Until(() => QBGameControllerBase.LocalPlayerOrNull?.Team is QBTeam.Blue or QBTeam.Red);
        run.Frames(5);
        var team = QBGameControllerBase.LocalPlayer.Team == QBTeam.Blue ? QBTeam.Red : QBTeam.Blue;
        Scenes.FindFirst<SharedWindows>()!.Open<SpawnRoleMenu>(menu => menu.SelectedTeam = team);
        run.Frames(3);
        // Looks only at the previews and their clothes, because the avatars in the world have the
        // color of the old team.
        var clothes = Scenes.Active.Roots.Where(static root => root.Name == "Preview")
            .SelectMany(static stage => stage.GetAllBelow<MeshRenderer>(includeInactive: true))
            .Select(static part => part.SharedMaterial!).Where(static material => material.Shader == MaterialLoader.ClothesShader).ToList();
        // The tier bar also shows the avatar, but still in the old color.
        var color = Styles.GetTeamColor(team, dark: false).WithAlpha(0);
        // Compares without alpha, which is not part of the team color.
        Assert.Contains(clothes, material => material.GetColor("_Clothes").WithAlpha(0) == color);
    }

    [Fact]
    public void RoleFigure_InPlayMode_IsHidden()
    {
        Open("One");
        var role = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.AvatarSpawnRoleCreator).Single().SceneObject;
        // Activated so that the figure isn't hidden merely by being inactive.
        role.SetActive(true);
        var seen = role.GetAllBelow<MeshRenderer>(includeInactive: true).ToList();
        // Makes sure that the sign with the tier is among the checked parts.
        Assert.Contains(seen, part => part.Object.GetAbove<GameRankDisplayObject>() is not null);
        Assert.All(seen, part => Assert.Equal(LayerUtil.GetLayerNumber(LayerFlags.Logic), part.Object.Layer));
    }

    /// <summary>
    /// Joins and opens the menu with the class at index 1 selected, which is the locked one. A
    /// player of null is a guest. The selection comes last, since the menu has to know its classes
    /// by then.
    /// </summary>
    void Open(string? player)
    {
        run.Join(player);
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        Scenes.FindFirst<SharedWindows>()!.Open<SpawnRoleMenu>();
        run.Frames(3);
        run.Until(() => Menu.IsReady);
        Menu.Carousel.Select(1);
    }
}
