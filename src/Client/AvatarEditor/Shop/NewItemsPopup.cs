using Pavuro.Client.Accessories;
using Pavuro.Client.Avatars;
using Pavuro.Client.Onboarding;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.AvatarEditor;

/// <summary>
/// Shows a few accessories to players who don't know the shop yet, beside the other screens. Clicking one opens it in the shop.
/// </summary>
public sealed class NewItemsPopup : Component
{
    const int MaxShown = 3;

    /// <summary>The number of seconds after which the accessories count as seen.</summary>
    const float Seconds = 4;

    readonly List<int> unseen = [];
    readonly List<(AccessoryData Thing, SceneObject Cell)> offered = [];
    float shown;

    /// <summary>Hidden while there is nothing to show.</summary>
    public required SceneObject Panel { get; set; }

    public required SceneObject Row { get; set; }

    public required ShopItemCell CellTemplate { get; set; }

    public void Open(AccessoryData thing)
    {
        Close();
        FindAbove<IAccessoryPopupHandler>()?.OpenInventoryAtItem(UIPushOption.Blocking, thing);
    }

    public void Close()
    {
        Panel.SetActive(false);
        SetToSeen();
    }

    /// <summary>The player may have bought some of them in the shop.</summary>
    protected override void OnEnable()
    {
        foreach (var (thing, cell) in offered)
            cell.SetActive(!thing.IsOwned);
        if (offered.TrueForAll(static offer => offer.Thing.IsOwned))
            Close();
    }

    protected override void Start()
    {
        Panel.SetActive(false);
        if (!QBGameControllerBase.IsTouristSession)
            AccessoryDataManager.WhenReady(() => LevelingManager.WhenReady(() =>
            {
                if (!IsDestroyed)
                    Show();
            }));
    }

    protected override void Update()
    {
        // Waits until the player's avatar has arrived, so that only one thing needs attention at a time.
        if (unseen.Count == 0 || QBGameControllerBase.LocalPlayerOrNull?.PlayAvatar is { IsArriving: true })
            return;
        Panel.SetActive(true);
        if ((shown += Time.Delta) >= Seconds)
            SetToSeen();
    }

    void Show()
    {
        // New players should play first.
        if (!FirstTimeEventManager.HasFirstTimeEventOccured(FirstTimeEvent.PM_WelcomeScreen))
            return;
        foreach (var (id, target) in HighlightManager.Of<HighlightAccessory>(HighlightType.AccessoryPopup))
        {
            if (unseen.Count == MaxShown
                || AccessoryDataManager.FindByMetaData(target.AccessoryMetaDataId) is not { IsOwned: false, IsOnSale: true } accessory)
                continue;
            unseen.Add(id);
            var cell = CellTemplate.Object.Copy(Row);
            cell.Get<ShopItemCell>()!.Show(accessory, this.FindBody(), isInBundle: false);
            offered.Add((accessory, cell));
        }
    }

    void SetToSeen()
    {
        unseen.ForEach(HighlightManager.SetToSeen);
        unseen.Clear();
    }
}
