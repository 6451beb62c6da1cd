/*
 * Shows the state of the owner's game and leads to the windows that change it. GameSetupMenu
 * creates one picture per boost when it is created; after that, ShowState reads everything again
 * whenever the menu is enabled or earnings, progression or options change. GameSetupButton opens
 * this menu from the toolbar, and separately watches progression to announce when tiers become
 * active.
 */
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>The owner's settings for the game, each with its current state: tiers, boosters, earnings and rules.</summary>
public sealed class GameSetupMenu : PopElement
{
    /// <summary>
    /// Filled once in OnCreate. Later updates only show or hide the pictures, so their order stays
    /// the same.
    /// </summary>
    readonly List<(string Key, SceneObject Picture)> boosts = [];
    /// <summary>
    /// Kept so that OnDestroy unsubscribes from the same object that OnCreate subscribed to, even
    /// if Present has changed since. Null if there were no options at creation.
    /// </summary>
    QBGameOptionDataObject? options;

    /// <summary>The parent of everything about tiers, which is hidden from some players.</summary>
    public required SceneObject Tiers { get; set; }

    /// <summary>Visible if the game has crystals.</summary>
    public required SceneObject ActiveTiers { get; set; }

    public required SceneObject InactiveTiers { get; set; }

    public required Text Earnings { get; set; }

    /// <summary>Has a <see cref="BoostPicture"/>.</summary>
    public required SceneObject BoostTemplate { get; set; }

    /// <summary>The boosts that the game offers.</summary>
    public required SceneObject Boosts { get; set; }

    public required SceneObject NoBoosts { get; set; }

    /// <summary>Whether players can revive where they died.</summary>
    public required Toggle Revival { get; set; }

    public void ShowTiers()
    {
        // While progression is off there are no tiers to show, so the crystal window opens
        // instead.
        if (GamePassProgressionController.IsProgressionEnabled)
            FindAbove<SharedWindows>()?.Open<TierOverview>();
        else
            FindAbove<SharedWindows>()?.Open<CrystalShortcut>();
    }

    public void ShowBoosters() => FindAbove<SharedWindows>()?.Open<BoostEditMenu>();

    public void ShowEarnings() => FindAbove<SharedWindows>()?.Open<GameEarningsMenu>();

    protected override void OnCreate()
    {
        foreach (var boost in BoostMenuController.Sort(QBGameControllerBase.LocalPlayer.BoostController.GetAllBoosts()))
        {
            var picture = BoostTemplate.Copy(Boosts);
            picture.Get<BoostPicture>()!.Show(boost.Type);
            boosts.Add((boost.BoostKey, picture));
        }
        // Looks up the options at the time of the change rather than capturing them. Without
        // options, the assignment is skipped.
        Revival.Changed += static isAllowed => QBGameOptionDataObject.Present?.AllowsRevive = isAllowed;
        GamePassesProjectEarningsManager.OnEarningsDataUpdated += OnEarnings;
        GamePassProgressionController.OnGamePassesProgressionUpdate += ShowState;
        options = QBGameOptionDataObject.Present;
        options?.OnOptionsUpdate += ShowState;
    }

    /// <summary>Also runs after a window in front of it has closed.</summary>
    protected override void OnEnable() => ShowState();

    protected override void OnDestroy()
    {
        GamePassesProjectEarningsManager.OnEarningsDataUpdated -= OnEarnings;
        GamePassProgressionController.OnGamePassesProgressionUpdate -= ShowState;
        options?.OnOptionsUpdate -= ShowState;
    }

    /// <summary>
    /// Adapts the event's signature. The report isn't needed, as ShowState reads the total from
    /// GameEarnings.Own.
    /// </summary>
    void OnEarnings(ProjectEarningsReport report) => ShowState();

    void ShowState()
    {
        bool hasTiers = GamePassProgressionController.IsProgressionEnabled;
        // The flag hides the whole tier section, whatever the two states inside it are set to.
        Tiers.SetActive(!QBClientSettings.IsFlagSet(ClientSettingFlags.GamePassSilentReleaseEnabled));
        ActiveTiers.SetActive(hasTiers);
        InactiveTiers.SetActive(!hasTiers);
        // Shows a total of 0 as long as there are no earnings data.
        Earnings.Value = GameEarnings.Write(GameEarnings.Own?.TotalEarningsGold() ?? 0);
        // Without options the list is empty, which hides all pictures and shows NoBoosts.
        var offered = options?.GameBoosterSettingsManager.ActiveSettingsList ?? [];
        foreach (var (key, picture) in boosts)
            picture.SetActive(offered.Exists(setting => setting.Key == key));
        NoBoosts.SetActive(offered.Count == 0);
        // Missing options count as allowed, so the toggle is only off if revival is explicitly
        // disabled.
        Revival.SetQuietly(options?.AllowsRevive != false);
    }
}

/// <summary>
/// Opens the owner's settings from the toolbar, and shows a notification when the game gets tiers. Hidden from other players.
/// </summary>
public sealed class GameSetupButton : Component
{
    const int NoticeSeconds = 5;

    /// <summary>
    /// The state at the last update, needed to tell a new activation from any other progression
    /// update.
    /// </summary>
    bool isTiersActivated;

    public void ShowGameSetupMenu() => FindAbove<SharedWindows>()?.Open<GameSetupMenu>();

    protected override void OnCreate()
    {
        // Other players return before subscribing. Removing the handler in OnDestroy then has no
        // effect.
        if (QBGameControllerBase.LocalPlayer.PlanetOwnership != PlanetOwnershipType.Owner)
        {
            Object.SetActive(false);
            return;
        }
        // Recorded before the first update, so a game that already has tiers doesn't cause a
        // notification.
        isTiersActivated = GamePassProgressionController.IsProgressionEnabled;
        GamePassProgressionController.OnGamePassesProgressionUpdate += OnProgressionUpdate;
    }

    protected override void OnDestroy() => GamePassProgressionController.OnGamePassesProgressionUpdate -= OnProgressionUpdate;

    void OnProgressionUpdate()
    {
        // Only a change from off to on notifies. Repeated updates while tiers are on stay silent,
        // but switching them off and on again notifies once more.
        bool wasActivated = isTiersActivated;
        isTiersActivated = GamePassProgressionController.IsProgressionEnabled;
        if (isTiersActivated && !wasActivated)
            NotificationController.Answer(TM._("Game Tiers Activated"), null, NoticeSeconds);
    }
}
