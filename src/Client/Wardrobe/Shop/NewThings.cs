using Pavuro.Client.Avatar;
using Pavuro.Client.Cosmetics;
using Pavuro.Client.Onboarding;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Wardrobe;

/// <summary>
/// Shows a handful of things to wear to somebody who doesn't know the shop yet, beside all else. A click on one leads there.
/// </summary>
public sealed class NewThings : Component
{
    const int MostShown = 3;

    /// <summary>Whoever had so long to look has seen them.</summary>
    const float Seconds = 4;

    readonly List<int> unseen = [];
    readonly List<(AccessoryData Thing, SceneObject Cell)> offered = [];
    float shown;

    /// <summary>Hidden while there is nothing to be shown.</summary>
    public required SceneObject Panel { get; set; }

    public required SceneObject Row { get; set; }

    public required GoodsCell CellTemplate { get; set; }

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

    /// <summary>Whoever comes back from the shop may have bought some of them.</summary>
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
                if (!IsGone)
                    Show();
            }));
    }

    protected override void Update()
    {
        // He comes first: nobody looks at two things at once.
        if (unseen.Count == 0 || QBGameControllerBase.LocalPlayerOrNone?.PlayAvatar is { IsArriving: true })
            return;
        Panel.SetActive(true);
        if ((shown += Time.Delta) >= Seconds)
            SetToSeen();
    }

    void Show()
    {
        // Whoever is here for the first time shall play first.
        if (!FirstTimeEventManager.HasFirstTimeEventOccured(FirstTimeEvent.PM_WelcomeScreen))
            return;
        foreach (var (id, target) in HighlightManager.Of<HighlightAccessory>(HighlightType.AccessoryPopup))
        {
            if (unseen.Count == MostShown
                || AccessoryDataManager.FindByMetaData(target.AccessoryMetaDataId) is not { IsOwned: false, IsOnSale: true } accessory)
                continue;
            unseen.Add(id);
            var cell = CellTemplate.Object.Copy(Row);
            cell.Get<GoodsCell>()!.Show(accessory, this.FindBody(), isInBundle: false);
            offered.Add((accessory, cell));
        }
    }

    void SetToSeen()
    {
        unseen.ForEach(HighlightManager.SetToSeen);
        unseen.Clear();
    }
}
