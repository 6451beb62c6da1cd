using System.Collections;
using Pavuro.Client.Avatar;
using Pavuro.Client.Cosmetics;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Wardrobe;

/// <summary>Small pictures of all the player's avatars, to choose one, and what can be done with it.</summary>
public sealed class AvatarRow : Component
{
    /// <summary>In seconds.</summary>
    const float Patience = 30;

    /// <summary>Pictures next to each other. Of a half one more is seen where there are more: the wheel or dragging brings them.</summary>
    const int MostShown = 8;

    readonly List<AvatarSlot> slots = [];

    public required AvatarStand Stand { get; set; }

    /// <summary>Holds the pictures.</summary>
    public required SceneObject Slots { get; set; }

    /// <summary>The window through which they are seen.</summary>
    public required ScrollView View { get; set; }

    /// <summary>From one picture to the next.</summary>
    public float SlotStep { get; set; }

    public required AvatarSlot SlotTemplate { get; set; }

    public required Button SellButton { get; set; }

    QBNetworkGame Game => QBGameControllerBase.Game;

    /// <summary>The avatars stand there.</summary>
    public void Initialize()
    {
        foreach (var body in Stand.Bodies)
            AddSlot(body);
        ShowSelected();
    }

    /// <summary>He appears as this one from now on, in every world.</summary>
    public void Choose(AvatarSlot slot)
    {
        int index = slots.IndexOf(slot);
        if (index == Stand.ShownIndex)
        {
            // Whoever has flown off sees him again.
            FindAbove<DesktopAvatarEditModeController>()?.SetState(EditorEvent.CERoamUUI);
            return;
        }
        // It may look different from when its picture was taken.
        slots[Stand.ShownIndex].Show(Stand.Shown);
        Stand.TurnTo(index);
        Work();
    }

    /// <summary>One that he has just got.</summary>
    public void Add(QBBody body)
    {
        Stand.Add(body);
        AddSlot(body);
        Stand.Show(Stand.Bodies.Count - 1);
        Work();
    }

    /// <summary>The one that is shown looks as it did in the beginning.</summary>
    public void Replace(QBBody body)
    {
        Game.AvatarMetaDataWoMap.ResetAvatar(Stand.Shown.Id, body.Id);
        Stand.Replace(body);
        slots[Stand.ShownIndex].Show(body);
        Work();
    }

    public void ShowNextMovement() => Stand.ShowNextMovement();

    public void Reset() => FindAbove<SharedWindows>()?.Open<ResetAvatarHandler>(window => window.Row = this);

    public void Sell() => FindAbove<SharedWindows>()?.Open<SellAvatarController>(window => window.Body = Stand.Shown);

    public void TakePicture() => FindAbove<SharedWindows>()?.Open<AvatarPictureDialog>(window => window.Body = Stand.Shown);

    public void OpenShop() => FindAbove<IActivateUIElement>()?.Activate(ActivateUIElement.AvatarShop);

    /// <summary>The player waits for a body that the server makes; not for ever.</summary>
    internal void AwaitBody(Action<QBBody> onMade)
    {
        var (stack, popups, world) = (FindAbove<IUIStack>()!, FindAbove<IModalPopupCreator>()!, Game.World);
        var waiting = popups.Create().Object;
        QBBody? made = null;
        bool isRefused = false;
        world.InitializedGameQueryData += OnMade;
        Game.OnAvatarResetRefused += OnRefused;
        StartRoutine(Await());

        void OnMade(object? sender, InitializedGameQueryDataEventArgs part) => made = part.RootWO as QBBody ?? made;

        void OnRefused() => isRefused = true;

        IEnumerator Await()
        {
            for (float end = Time.Now + Patience; made is null && !isRefused && Time.Now < end;)
                yield return null;
            world.InitializedGameQueryData -= OnMade;
            Game.OnAvatarResetRefused -= OnRefused;
            stack.Close(waiting);
            if (made is not null)
                onMade(made);
            else
                popups.Create(TM._("There was a server communication problem. Try again!"), TM._("Action failed!"));
        }
    }

    protected override void OnEnable()
    {
        // Back from shaping it.
        if (slots.Count > 0)
            slots[Stand.ShownIndex].Show(Stand.Shown);
    }

    void Work()
    {
        QBGameControllerBase.OperationRequests.SetActiveAvatar(Stand.Shown.Id);
        ShowSelected();
        FindAbove<DesktopAvatarEditModeController>()?.SetBodyGroup(Stand.Shown);
    }

    void ShowSelected()
    {
        for (int i = 0; i < slots.Count; i++)
            slots[i].IsSelected = i == Stand.ShownIndex;
        View.Reveal(slots[Stand.ShownIndex].Object.Rect);
        SellButton.Object.SetActive(Game.AvatarMetaDataWoMap.TryGetValue(Stand.Shown.Id, out var avatar) && avatar.CanBeSoldOnMarketPlace);
    }

    void AddSlot(QBBody body)
    {
        var slot = SlotTemplate.Object.Copy(Slots).Get<AvatarSlot>()!;
        slots.Add(slot);
        View.Object.Rect.Width = slots.Count <= MostShown ? slots.Count * SlotStep : (MostShown + 0.5f) * SlotStep;
        slot.Show(body);
    }
}

/// <summary>A small picture of an avatar, on a button that chooses it.</summary>
public sealed class AvatarSlot : Component
{
    Texture? picture;

    /// <summary>The picture was taken before all that it wears was there.</summary>
    QBBody? undressed;

    public required RawImage Picture { get; set; }

    /// <summary>Around the one that is chosen.</summary>
    public required SceneObject Frame { get; set; }

    public bool IsSelected { set => Frame.SetActive(value); }

    public void Show(QBBody body)
    {
        picture.OrNone()?.Destroy();
        Picture.Texture = picture = AvatarPictures.TakeHead(body);
        undressed = body.Accessories.IsComplete ? null : body;
    }

    public void Choose() => FindAbove<AvatarRow>()?.Choose(this);

    protected override void Update()
    {
        if (undressed is { } body && body.Accessories.OrNone()?.IsComplete == true)
            Show(body);
    }

    protected override void OnDestroy() => picture.OrNone()?.Destroy();
}
