/*
 * Checks in a running game that screens which are already open follow later changes of level, gold
 * and theme. Each test joins through the shared RunningGame, waits until the interface is ready,
 * changes the local player or the world, lets frames pass and then reads what is shown. xUnit
 * creates a new instance of the class for each test, so each has its own game, which Dispose ends.
 * The tests finish by requiring that the game has reported no errors.
 */
using System.Globalization;
using Pavuro.Client.AvatarEditor;
using Pavuro.Client.Flow;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.Themes;
using Pavuro.Client.ThemeScreens;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.UI;

/// <summary>
/// The player's level arrives shortly after joining, and it and the gold can change at any time. Windows that are already open must then
/// look as if they had just been opened.
/// </summary>
public sealed class OpenWindowsTest : IDisposable
{
    /// <summary>After a change, the gold is counted up or down, and the progress toward the next level is animated.</summary>
    const int AnimationFrames = 200;

    readonly RunningGame run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void OpenWindows_LevelAndGoldChange_LookLikeNewOnes()
    {
        run.Join("One", QBGameMode.Edit);
        // The pattern also copes with frames in which no stack exists yet, where FindFirst returns
        // null.
        run.Until(static () => LevelingManager.IsInitialized && Scenes.FindFirst<UIStack>() is { StackReady: true });
        var screens = (ModeControllerBase)QBGameControllerBase.EditModeUI!;
        var (stack, windows) = (screens.UIStack, screens.Object.GetBelow<SharedWindows>()!);
        var themes = screens.Object.GetBelow<ThemeMenuController>()!;
        (string Name, Action Open)[] all =
        [
            ("Themes", themes.OpenSelection),
            ("Expensive theme", () => themes.OpenPreview(new() { ThemeIdentifier = "Candy", PriceGold = 50, LevelRequirement = 5 })),
            ("Free theme", () => themes.OpenPreview(new() { ThemeIdentifier = "Candy", LevelRequirement = 5 })),
            ("New accessories", () => windows.Open<AccessoryShop>()),
            ("Rewards for levels", () => windows.Open<AccessoryShop>(
                static shop => shop.StartingTab = AccessoryCategoryClient.LevelUnlocks)),
        ];
        foreach (var (name, open) in all)
        {
            // The previous round ends with level 12 and 3000 gold, so each window starts again
            // from low values. Otherwise the change below would change nothing.
            Change(level: 1, gold: 5);
            open();
            run.Frames(AnimationFrames);
            string[] before = Describe();
            // The window stays open here, so it has to react by itself. The frames that follow let
            // the counting and the progress animation reach their end values before the
            // comparison.
            Change(level: 12, gold: 3000);
            run.Frames(AnimationFrames);
            string[] changed = Describe();
            Close();
            // This window is opened with the new values already set, so it serves as the model for
            // the one that was open during the change.
            open();
            run.Frames(AnimationFrames);
            // The name is put in front of both lists, so that a failure in the loop tells which
            // window differs.
            Assert.Equal([name, .. Describe()], [name, .. changed]);
            Close();
            // Without this check, a window that shows neither level nor gold would pass the
            // comparison above without proving anything.
            Assert.NotEqual(before, changed);
        }
        Assert.Empty(run.TakeErrors());

        void Close()
        {
            // Windows of other groups remain on the stack. The frames afterwards let the closed
            // ones fade out, or their graphics would still lie below the root and appear in the
            // next description.
            stack.PopGroups(UIGroupFlags.InventoryUI | UIGroupFlags.InventoryUISubMenu | UIGroupFlags.Popup);
            run.Frames(20);
        }

        // Without clocks.
        string[] Describe() => [.. stack.Root.GetAllBelow<Graphic>().Select(static part => part is Text text
            ? text.Value.Contains(':', StringComparison.Ordinal) ? "" : text.Value : $"{part.Object.Name} {part.Color}")];
    }

    [Fact]
    public void Lobby_LevelReached_CountsNewAccessories()
    {
        run.Join();
        // Waits for the dot first, because the count is parsed next and int.Parse throws on text
        // that is not a number.
        run.Until(static () => Scenes.FindFirst<ShopButton>()?.Dot.ActiveSelf == true);
        var button = Scenes.FindFirst<ShopButton>()!;
        int before = int.Parse(button.Count.Value, CultureInfo.InvariantCulture);
        Change(level: 12, gold: 5);
        run.Frames(2);
        // Requires just a higher number, so the test does not depend on how many accessories the
        // levels up to 12 unlock.
        Assert.True(int.Parse(button.Count.Value, CultureInfo.InvariantCulture) > before);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The owner bought another theme in a second window. Settings of the former theme would change nothing.</summary>
    [Fact]
    public void ThemeWindows_ThemeReplaced_ShowNewOne()
    {
        run.Join("One", QBGameMode.Edit);
        run.Until(static () => Scenes.FindFirst<UIStack>() is { StackReady: true });
        var former = Add("Candy", 1);
        var themes = Scenes.FindFirst<ThemeMenuController>()!;
        // The settings are opened first and the selection after them, so both windows exist when
        // the theme is replaced.
        themes.OpenSettings();
        themes.OpenSelection();
        run.Until(static () => Marked() is ["Candy"]);
        // Proves that the settings were still open before the replacement. The opposite check
        // below would otherwise also succeed if they had never appeared.
        Assert.NotNull(Scenes.FindFirst<ThemeSettingsMenu>());
        QBGameControllerBase.WOCM.DestroyWO(former.Id);
        Add("Animals", 2);
        run.Frames(50);
        Assert.Null(Scenes.FindFirst<ThemeSettingsMenu>());
        Assert.Equal(["Animals"], Marked());
        Assert.Empty(run.TakeErrors());

        static string[] Marked() => [.. Scenes.FindFirst<ThemeSelection>()!.Buttons.GetAllBelow<ThemeSelectionButton>()
            .Where(static button => button.Frame.ActiveSelf).Select(static button => button.Offer.ThemeIdentifier)];

        ThemeWorldObject Add(string identifier, int number)
        {
            // The two themes get different numbers, 1 and 2, and so different ids above FreeIds.
            // The dictionary holds an identifier and empty settings, and must be complete before
            // Initialize is called.
            var theme = run.Add<ThemeWorldObject>(RunningGame.FreeIds + number, WorldObjectType.Theme,
                data: new() { ["identifier"] = identifier, ["settings"] = new DataDictionary() });
            theme.Initialize();
            return theme;
        }
    }

    static void Change(int level, int gold)
    {
        // Both values are set in each call, so a test that is about the level alone still has to
        // name an amount of gold.
        QBGameControllerBase.LocalPlayer.SetInitialLevel(level);
        QBGameControllerBase.LocalPlayer.SetGold(gold);
    }
}
