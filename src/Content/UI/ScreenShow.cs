/*
 * Runs an endless tour through screens, popups and notices. Start prepares the bodies for sample
 * roles and starts Run, which titles each sight, calls its delegate, waits and then pops the
 * window stack to its bottom group. The delegates work through a few helpers: Push for copies of
 * templates, Open for finished windows, Popups for dialogs, Post for notices. Update runs beside
 * this every frame, drives the game state and switches the language. Caption must be set before
 * Run writes its first title, and a window stack and a popup creator must exist above this
 * component.
 */
using System.Collections;
using Pavuro.Client.Cameras;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;
using Pavuro.Cubes;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>Opens what there is to see, closes it after a while, and says what it was. Page Down goes on at once, L changes the language.</summary>
sealed class ScreenShow : Component
{
    /// <summary>
    /// Also the lifetime of objects from Create, which delete themselves instead of being popped.
    /// </summary>
    const float Seconds = 3;

    const string LongText = "Whoever builds a bridge should know how wide the river is, and whoever crosses it, how deep. This bridge costs more than you have.";

    /// <summary>
    /// Null until Start. Roles needs it, so nothing may read Roles earlier.
    /// </summary>
    LoneBodies bodies = null!;
    /// <summary>
    /// Starts false, so the first press of L loads German.
    /// </summary>
    bool isGerman;

    public Text? Caption { get; set; }

    protected override void Start()
    {
        // Must come before the routine starts, because sights that show roles build their figures
        // with these bodies. MaterialLoader.Current must be set by now.
        bodies = new(new() { CubeModelMaterial = MaterialLoader.Current!.CubeModelMaterial });
        StartRoutine(Run());
    }

    /// <summary>
    /// The list is built once, but its entries are delegates, so a screen is built only when its
    /// turn comes, and again in each round. Push returns nothing, so delegates that must initialize
    /// a screen fetch the copy with Peak directly after pushing it.
    /// </summary>
    IEnumerator Run()
    {
        (string Name, Action Show)[] sights =
        [
            ("Lobby", () => Push(LobbyScreens.Lobby())),
            ("Menu", () => Push(LobbyScreens.Menu())),
            ("Menu for fingers", () => Push(LobbyScreens.Menu(touch: true))),
            ("Controls for fingers", () => Push(TouchScreens.Controls())),
            ("Teams", () => Push(RoundScreens.Teams(), UIPushOption.Blocking)),
            ("Briefing", () => Push(RoundScreens.Briefing(), UIPushOption.Blocking)),
            ("Run", () => { Push(RoundScreens.RunResult()); FindAbove<IUIStack>()!.Peak()!.Get<TimeAttackFlagResult>()!.Initialize(61_234, static () => { }); }),
            ("Roles", () => Push(RoleScreens.Menu(), UIPushOption.HideAllExceptStackBottom, menu => menu.Get<SpawnRoleMenu>()!.FindRoles = _ => Roles)),
            ("Skills of a role", () => Push(RoleScreens.Menu(), UIPushOption.HideAllExceptStackBottom, menu => { menu.Get<SpawnRoleMenu>()!.FindRoles = _ => [Roles[4]]; StartRoutine(ShowSkills(menu)); })),
            ("Skills to give", () => { Push(RoleScreens.SkillPicker().Object, UIPushOption.Blocking); FindAbove<IUIStack>()!.Peak()!.Get<SpawnRoleSkillSelectionMenu>()!.Initialize(AttributePrototypeSettingsManager.GetRoot(AttributeSettingWoType.Avatar), SkillCategory.Tactical, 80, GamePassTier.Tier0, _ => { }, () => { }); }),
            ("Role unlocked", () => { Push(RoleScreens.Unlocked(), UIPushOption.Blocking); FindAbove<IUIStack>()!.Peak()!.Get<SpawnRoleUnlockedPopupController>()!.Initialize(Roles[1], QBTeam.Red, isLent: true); }),
            ("Inventory", () => Open(BuildersWindows.Inventory())),
            ("Shop", () => Open(BuildersWindows.Shop())),
            ("Something on sale", () => Open(BuildersWindows.Offer())),
            ("Settings", () => Open(BuildersWindows.Settings())),
            ("Size of cubes", () => Push(EditScreens.Sizes().Object, UIPushOption.Blocking)),
            ("Picture of the game", () => Push(EditScreens.Screenshot().Object, UIPushOption.Blocking)),
            ("Controls", () => Push(LobbyScreens.Help(), UIPushOption.Blocking)),
            ("Revive", () => Push(DeathScreens.Revive())),
            ("Respawn", () => Push(DeathScreens.Respawn())),
            ("Question", () => Popups.Create("Leave this game?", (_, question) => question.Pop(), "Leave")),
            ("Long question", () => Popups.Create(LongText, (_, question) => question.Pop(), "Not enough gold for this bridge")),
            ("Message", () => Popups.Create("The world was saved.", "Saved")),
            ("Gold", () => Popups.Create(QBPurchaseReturnCode.InsufficientFunds, 100)),
            ("Please wait", () => Popups.Create()),
            ("Kill", () => { Kill(PlayerKilledByType.RailGun, 2, 1); Kill(PlayerKilledByType.BazookaGun, 3, 3); Kill(PlayerKilledByType.FallOffWorld, 0, 0); Kill(PlayerKilledByType.Sword, 1, 3); }),
            ("KillPrimary", () => Post(NotificationType.KillPrimary)),
            ("WaitCountDown", Countdown),
            ("TimeAttackFlagCountDown", () => Post(NotificationType.TimeAttackFlagCountDown)),
            ("HurryUp", () => WinningConditionNotificationManager.HurryUp(9900)),
            ("TeamNotification", () => Post(NotificationType.TeamNotification)),
            ("WinningWarning", () => Post(NotificationType.WinningWarning, (NotificationKey.Actor, 1), (NotificationKey.Statistic, (int)GameStatCounterType.Kill), (NotificationKey.Text, "5"), (NotificationKey.Amount, 5))),
            ("FlagHighScore", () => Post(NotificationType.FlagHighScore, (NotificationKey.Actor, 2), (NotificationKey.Text, "01:23:45"))),
            ("CurrentProgress", () => Post(NotificationType.CurrentProgress)),
            ("Requirement", () => Post(NotificationType.Requirement, (NotificationKey.Subject, new DataDictionary { ["levelAmount"] = 1, ["gameCoinAmount"] = 250, ["starAmount"] = 3, ["team"] = 0, ["RequiredRank"] = 2 }))),
            ("Instruction", () => NotificationController.PushNoticationInstruction("Climb the lighthouse", (NotificationLifetime)3)),
            ("PlayerTip", () => Post(NotificationType.PlayerTip, (NotificationKey.Text, "Hold shoot button to remove cubes."))),
            ("ModalNotification", () => { NotificationController.PushNotification("<b>Max</b> accepted your friend request!", null, 2); NotificationController.PushNotification(LongText, null, 2); }),
            ("OpenInventory", () => Post(NotificationType.OpenInventory, (NotificationKey.Category, 1), (NotificationKey.Slot, 0))),
            ("PlayerJoined", () => Post(NotificationType.PlayerJoined, (NotificationKey.Actor, 1))),
            ("Damage", () => Create(FeedbackScreens.Damage()).Get<DamageIndicator>()!.ShowDamage(90, null, PlayerKilledByType.Sword)),
            ("Healing", () => Create(FeedbackScreens.Healing()).Get<HealingIndicator>()!.ShowHealing(-10, null, PlayerKilledByType.None)),
            ("Poison", () => Push(FeedbackScreens.Ailment("poison"))),
            ("Fire", () => Push(FeedbackScreens.Ailment("burning"))),
            ("Ice", () => Push(FeedbackScreens.Ailment("frozen"))),
            ("Using", () => Use(ShowUseOption.Normal)),
            ("Using what the player can't", () => Use(ShowUseOption.UsingLevels | ShowUseOption.LevelInsufficient)),
            ("PlayerLeft", () => Post(NotificationType.PlayerLeft, (NotificationKey.Actor, 2))),
        ];
        // The remainder leads from the last index back to 0, so the loop never ends by itself.
        for (int i = 0; ; i = (i + 1) % sights.Length)
        {
            // Counts from 1 for readers, so index 0 is shown as "1/" and the length.
            Caption!.Value = $"{i + 1}/{sights.Length} {sights[i].Name}";
            sights[i].Show();
            // Adds up frame times and checks the key once per frame. At 0.02 seconds per frame a
            // sight stays for about 150 frames, unless Page Down ends it sooner.
            for (float shown = 0; shown < Seconds && !Input.WentDown(Key.PageDown); shown += Time.Delta)
                yield return null;
            // Clears what the sight pushed but keeps the bottom group. The pause after it also
            // lets the frame of the key press pass, so one press of Page Down doesn't skip the
            // next sight too.
            FindAbove<IUIStack>()!.PopToGroup(UIGroupFlags.StackBottom);
            yield return Wait.Seconds(0.3f);
        }
    }

    /// <summary>
    /// Looked up at each use, so the creator must exist when a popup sight is shown, not when this
    /// component starts.
    /// </summary>
    IModalPopupCreator Popups => FindAbove<IModalPopupCreator>()!;

    /// <summary>
    /// Shows a copy, so the template stays unchanged. The preparation runs on that copy before it
    /// is pushed, so that values such as FindRoles are set before the stack gets the screen.
    /// </summary>
    void Push(SceneObject template, UIPushOption option = UIPushOption.None, Action<SceneObject>? prepare = null)
    {
        var screen = template.Copy();
        prepare?.Invoke(screen);
        FindAbove<IUIStack>()!.Push(screen, option, null, UIGroupFlags.Default);
    }

    /// <summary>
    /// Unlike Push, this puts the given object itself on the stack, without a copy or preparation.
    /// </summary>
    void Open(SceneObject window) => FindAbove<IUIStack>()!.Push(window, UIPushOption.Blocking, null, UIGroupFlags.Default);

    /// <summary>
    /// Started during preparation, when the menu isn't on the stack yet. The two frames give the
    /// menu time to open and fill, because the element must exist when it is looked up.
    /// </summary>
    static IEnumerator ShowSkills(SceneObject menu)
    {
        yield return null;
        yield return null;
        menu.GetBelow<SpawnRoleSelectionElement>()!.ShowSkillMenu();
    }

    /// <summary>Of every tier, with nothing, one, some and all skills.</summary>
    List<SpawnRole> Roles => field ??= [.. Enumerable.Range(0, 5).Select(number =>
    {
        // Runs once for each number from 0 to 4, on the first read of Roles. Later reads return
        // the same list and the same figures.
        var figure = SceneObject.Create("Figure");
        // Switched off before the body is built, so that the figure itself doesn't show up in the
        // scene.
        figure.SetActive(false);
        bodies.Stand(figure);
        var skills = AttributePrototypeSettingsManager.CreateAvatarPrototypes();
        // A root without children, to be filled with the first 0, 1, 4, 9 or 16 skills. Take
        // simply stops early if there are fewer.
        var some = skills.CopyWithOutChildren(null);
        foreach (var skill in skills.Children.Values.Take(number * number))
            some.AddChild(skill);
        // Numbers 0 to 4 give the tiers 0, 0, 1, 2 and 3. The maximum keeps number 0 from becoming
        // tier -1. Only number 0 is a usual role.
        return new SpawnRole(number + 1000, figure, (GamePassTier)Math.Max(0, number - 1), some, IsUsual: number == 0);
    })];

    /// <summary>
    /// For indicators that don't go on the window stack. PopToGroup can't remove them, so each copy
    /// gets its own time limit.
    /// </summary>
    static SceneObject Create(SceneObject template)
    {
        var screen = template.Copy();
        screen.Destroy(Seconds);
        return screen;
    }

    void Use(ShowUseOption option)
    {
        var (display, _) = PlayScreens.Display();
        Push(display);
        // Push has copied the display, so the controller must come from the copy on the stack. The
        // one in the template isn't on screen.
        var controller = FindAbove<IUIStack>()!.Peak()!.Get<DesktopInGameGUIController>()!;
        controller.ShowEUseIcon(option, 0);
    }

    /// <summary>
    /// Killer and victim are player numbers. Equal numbers, such as 3 and 3, show players who
    /// killed themselves.
    /// </summary>
    static void Kill(PlayerKilledByType cause, int killer, int victim) =>
        Post(NotificationType.Kill, (NotificationKey.Cause, cause), (NotificationKey.Killer, killer), (NotificationKey.Victim, victim));

    static void Countdown()
    {
        // The state changes before the notice is posted, so that the countdown finds a round that
        // has just ended. It starts at the current server time and gets a duration of 2500. Update
        // then drives the listener.
        QBGameControllerBase.Game.NetworkGameStateListener.ChangeState(QBGameStateType.RoundEnded, QBNetworkGame.ServerTimeInMilliSeconds, 2500, fromSnapshot: true);
        Post(NotificationType.WaitCountDown);
    }

    static void Post(NotificationType type, params ReadOnlySpan<(byte Key, object Value)> values)
    {
        // Without values the notice still gets an empty table, not null.
        var data = new ParameterTable();
        foreach (var (key, value) in values)
            data[key] = value;
        NotificationController.PushNotification(type, data, NotificationLifetime.Low);
    }

    protected override void Update()
    {
        // Nobody else lets the round go on.
        QBGameControllerBase.Game.NetworkGameStateListener.Update();
        // Returns only after the listener's update above, which has to run in every frame and not
        // just when L is pressed.
        if (!Input.WentDown(Key.L))
            return;
        isGerman = !isGerman;
        // German is read from its file at each switch. English passes null instead of a catalog.
        TM.UseLanguage(isGerman ? "de_DE" : "en_US", isGerman ? PoCatalog.Read(File.ReadAllText(Path.Combine(Assets.Folder, "languages", "de_DE.po"))) : null);
    }
}
