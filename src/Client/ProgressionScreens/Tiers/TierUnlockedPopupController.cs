using System.Globalization;
using Pavuro.Client.Flow;
using Pavuro.Client.Progression;
using Pavuro.Client.RoleScreens;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Celebrates a tier with several cards: its emblem, the XP reward, thanks for a purchase, and the unlocked classes.</summary>
public sealed class TierUnlockedPopupController : Component
{
    const float ColorSeconds = 0.4f;

    readonly List<TierUnlockedPopupContent> cards = [];
    GamePassTier tier;
    Color before;
    float startedAt;
    int present;
    Action? onSeen;

    public required Graphic Background { get; set; }

    /// <summary>One for each tier above the lowest.</summary>
    public Color[] TierColors { get; set; } = [];

    /// <summary>All emblems on the cards that show the tier's number.</summary>
    public List<TierEmblem> Emblems { get; set; } = [];

    public required TierUnlockedPopupContent TierCard { get; set; }

    public required TierUnlockedPopupContent XPCard { get; set; }

    // These two optionally count the objects that the tier unlocks.

    public required TierUnlockedPopupContent LootCard { get; set; }

    public required TierUnlockedPopupContent AccessCard { get; set; }

    public bool CountsItems { get; set; }

    public required TierUnlockedPopupContent CreatorSupportCard { get; set; }

    /// <summary>Explains how long the trial lasts.</summary>
    public required TierUnlockedPopupContent FreeTryCard { get; set; }

    public required TierUnlockedPopupContent SpawnRoleCard { get; set; }

    /// <summary>Has a <see cref="GamePassesSpawnRoleRewardInfo"/>.</summary>
    public required SceneObject SpawnRoleInfoTemplate { get; set; }

    /// <summary>The parent of the classes.</summary>
    public required SceneObject SpawnRoles { get; set; }

    public required GamePassesShopContentCuller ContentCuller { get; set; }

    /// <summary>The highest tier that the player has seen celebrated or had at the start of the session.</summary>
    public static GamePassTier HighestTierRewardShown
    {
        get => SessionState.Get<PerSession>().Highest ?? GamePassTier.Tier0;
        private set => SessionState.Get<PerSession>().Highest = value;
    }

    /// <summary>Whether the player has reached a tier that hasn't been celebrated yet.</summary>
    public static bool IsDue => IsDueFor(GamePassesManager.PlayerPlanetData?.GamePassTier ?? GamePassTier.Tier0);

    /// <summary>
    /// Whether the player has the tier, and neither it nor a higher one has been celebrated. Builders choose their tiers freely, so they
    /// get no celebration.
    /// </summary>
    public static bool IsDueFor(GamePassTier tier) => QBGameControllerBase.GameMode != QBGameMode.Edit
        && tier > HighestTierRewardShown && GamePassesManager.PlayerPlanetData?.GamePassTier >= tier;

    /// <summary>Tiers from earlier sessions aren't celebrated. Only the first call in a session has an effect.</summary>
    public static void UpdateHighestTierRewardShown() =>
        SessionState.Get<PerSession>().Highest ??= GamePassesManager.PlayerPlanetData?.GamePassTier;

    /// <param name="place">Any element of a screen.</param>
    /// <param name="onSeen">Called when the player continues. Not called if they immediately start to play as one of the classes.</param>
    public static void Open(Component place, GamePassTier tier, bool wasPurchased, bool wasTempUnlocked, Action? onSeen = null) =>
        place.FindAbove<SharedWindows>()?.Open<TierUnlockedPopupController>(popup =>
        {
            popup.onSeen = onSeen;
            var shownBefore = HighestTierRewardShown;
            // The player can celebrate the tier later.
            if (onSeen != null)
                popup.Object.Add(new DeathStepWindow { Interrupted = () => HighestTierRewardShown = shownBefore });
            popup.Initialize(tier, wasPurchased, wasTempUnlocked);
        });

    public void Initialize(GamePassTier tier, bool wasPurchased, bool wasTempUnlocked)
    {
        this.tier = tier;
        if (!wasTempUnlocked)
        {
            if (tier > HighestTierRewardShown)
                HighestTierRewardShown = tier;
            // Progress bars start at this tier, because the player has paid for the crystals instead of collecting them.
            GameTierProgressBar.ShownProgress = MathF.Max(GameTierProgressBar.ShownProgress, (int)tier);
        }
        // The purchase has already played it.
        if (!wasPurchased)
            Styles.PlayFanfare(SoundStyle.TierReached);
        foreach (var emblem in Emblems)
            emblem.Show(tier);
        if (wasTempUnlocked)
            Object.Add(new TierTrialWindow { Tier = tier });
        TierCard.TitleText.Value = wasTempUnlocked ? TM._("FREE TRY!") : TM.GetTextWithValues("TIER {0} UNLOCKED!", (int)tier);
        XPCard.TitleText.Value = TM.GetTextWithValues("{0} XP!", GamePassProgressionController.GetXPReward(tier));
        FreeTryCard.TitleText.Value =
            TM.GetTextWithValues("Game Tier {0} is now available until the next time you die. Enjoy!", (int)tier);
        cards.Add(TierCard);
        if (wasTempUnlocked)
            cards.Add(FreeTryCard);
        else if (GamePassProgressionController.GetXPReward(tier) > 0
            && GamePassesManager.PlayerPlanetData?.IsRewarded(tier) == true)
            cards.Add(XPCard);
        if (CountsItems)
        {
            AddItems(LootCard, TM._("x{0} IN-GAME LOOT UNLOCKED!"), TierItems.LootOf(tier));
            AddItems(AccessCard, TM._("x{0} IN-GAME ACCESS UNLOCKED!"), TierItems.AccessOf(tier));
        }
        // Owners don't thank themselves. In their own game, there is no XP reward either.
        if (wasPurchased && GamePassesManager.PlayerPlanetData?.EarnsExperience != false)
            cards.Add(CreatorSupportCard);
        AddSpawnRoles(wasTempUnlocked);
        before = ColorOf(TierCard);
        StartCard();
    }

    /// <summary>Shows the next card, or closes the window.</summary>
    public void Continue()
    {
        cards[present].Object.SetActive(false);
        before = Background.Color;
        present++;
        if (present < cards.Count)
        {
            StartCard();
            return;
        }
        FindAbove<IUIStack>()?.Close(Object);
        onSeen?.Invoke();
    }

    protected override void Update()
    {
        if (present >= cards.Count)
            return;
        float seconds = Time.Now - startedAt;
        cards[present].Show(seconds);
        Background.Color = Color.Lerp(before, ColorOf(cards[present]), seconds / ColorSeconds);
        if (seconds > cards[present].DisplayTime)
            Continue();
    }

    void StartCard()
    {
        startedAt = Time.Now;
        cards[present].Object.SetActive(true);
        // The layout must be complete before the animation starts.
        cards[present].Rect.Rebuild();
        cards[present].Show(0);
    }

    Color ColorOf(TierUnlockedPopupContent card) => card.BackgroundColor.A > 0 ? card.BackgroundColor : TierColors[(int)tier - 1];

    void AddItems(TierUnlockedPopupContent card, string title, List<TierItems> items)
    {
        if (items.Count == 0)
            return;
        card.TitleText.Value = string.Format(CultureInfo.InvariantCulture, title, items.Sum(static kind => kind.Things.Count));
        cards.Add(card);
    }

    void AddSpawnRoles(bool wasTempUnlocked)
    {
        foreach (var role in SpawnRole.Of(tier))
        {
            var info = SpawnRoleInfoTemplate.Copy(SpawnRoles).Get<GamePassesSpawnRoleRewardInfo>()!;
            info.Initialize(role);
            info.Previewer.StartActiveAnimation();
            ContentCuller.AddContentElement(info);
        }
        ContentCuller.Initialize();
        int count = SpawnRoles.Children.Count;
        if (count == 0)
            return;
        SpawnRoleCard.TitleText.Value = wasTempUnlocked
            ? count == 1 ? TM._("TRY THIS CLASS!") : TM._("TRY ONE OF THESE CLASSES!")
            : count == 1 ? TM._("NEW CLASS UNLOCKED!") : TM._("CLASSES UNLOCKED!");
        cards.Add(SpawnRoleCard);
    }

    sealed class PerSession
    {
        public GamePassTier? Highest;
    }
}

/// <summary>Celebrates a tier that was reached before the player died, before they continue.</summary>
public sealed class TierUnlockedOnDeath : Component, IDeathStep
{
    public bool TryShow(Action goOn)
    {
        if (!TierUnlockedPopupController.IsDue)
            return false;
        TierUnlockedPopupController.Open(this, GamePassesManager.PlayerPlanetData!.GamePassTier, wasPurchased: false,
            wasTempUnlocked: false, goOn);
        return true;
    }
}
