using System.Collections;
using Pavuro.Client.Accessories;
using Pavuro.Client.Avatars;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.AvatarEditor;

/// <summary>A list with images of the player's avatars, to select one, and the buttons for editing, selling and resetting it.</summary>
public sealed class AvatarRow : Component
{
    /// <summary>In seconds.</summary>
    const float Timeout = 30;

    /// <summary>
    /// The maximum number of images side by side. If there are more, half of the next one is visible, and players can scroll.
    /// </summary>
    const int MaxShown = 8;

    readonly List<AvatarSlot> slots = [];

    /// <summary>The bodies that the server has created, until they are shown.</summary>
    readonly Queue<QBBody> newBodies = [];

    public required AvatarStand Stand { get; set; }

    /// <summary>The parent of the images.</summary>
    public required SceneObject Slots { get; set; }

    /// <summary>The scroll view that contains the images.</summary>
    public required ScrollView View { get; set; }

    /// <summary>The distance between two images.</summary>
    public float SlotStep { get; set; }

    public required AvatarSlot SlotTemplate { get; set; }

    public required Button SellButton { get; set; }

    QBNetworkGame Game => QBGameControllerBase.Game;

    /// <summary>Call this when the avatars have been created.</summary>
    public void Initialize()
    {
        foreach (var body in Stand.Bodies)
            AddSlot(body);
        ShowSelected();
        Game.World.InitializedGameQueryData += (_, part) =>
        {
            if (part.RootWO is QBBody body)
                newBodies.Enqueue(body);
        };
    }

    /// <summary>Makes this avatar the player's active one in all worlds.</summary>
    public void Choose(AvatarSlot slot)
    {
        int index = slots.IndexOf(slot);
        if (index == Stand.ShownIndex)
        {
            // Returns the camera to the avatar if it was moved away.
            FindAbove<DesktopAvatarEditModeController>()?.SetState(EditorEvent.CERoamUUI);
            return;
        }
        // The avatar may have changed since the image was taken.
        slots[Stand.ShownIndex].Show(Stand.Shown);
        Stand.TurnTo(index);
        Activate();
    }

    /// <summary>Adds an avatar that the player has just received.</summary>
    public void Add(QBBody body)
    {
        Stand.Add(body);
        AddSlot(body);
        Stand.Show(Stand.Bodies.Count - 1);
        Activate();
    }

    /// <summary>Replaces an avatar with its original version. The player may have selected another one in the meantime.</summary>
    public void Replace(QBBody former, QBBody original)
    {
        Game.AvatarMetaDataWoMap.ResetAvatar(former.Id, original.Id);
        int index = Stand.Replace(former, original);
        slots[index].Show(original);
        if (index == Stand.ShownIndex)
            Activate();
    }

    public void ShowNextMovement() => Stand.ShowNextMovement();

    public void Reset() => FindAbove<SharedWindows>()?.Open<ResetAvatarHandler>(window => window.Row = this);

    public void Sell() => FindAbove<SharedWindows>()?.Open<SellAvatarController>(window => window.Body = Stand.Shown);

    public void TakePicture() => FindAbove<SharedWindows>()?.Open<AvatarPictureDialog>(window => window.Body = Stand.Shown);

    public void OpenShop() => FindAbove<IActivateUIElement>()?.Activate(ActivateUIElement.AvatarShop);

    /// <summary>Shows a waiting popup until the server has created a body, or until the timeout.</summary>
    /// <param name="isRequested">Whether the request was already sent. The body can arrive before the response.</param>
    /// <returns>Handles the response to the request: a rejection ends the wait.</returns>
    internal Action<Answer> AwaitBody(Action<QBBody> onMade, bool isRequested = false)
    {
        var (stack, popups) = (FindAbove<IUIStack>()!, FindAbove<IModalPopupCreator>()!);
        var waiting = popups.Create().Object;
        if (!isRequested)
            newBodies.Clear();
        bool isRefused = false;
        StartRoutine(Await());
        return answer => isRefused = !answer.IsDone;

        IEnumerator Await()
        {
            for (float end = Time.Now + Timeout; newBodies.Count == 0 && !isRefused && Time.Now < end;)
                yield return null;
            stack.Close(waiting);
            if (newBodies.TryDequeue(out var body))
                onMade(body);
            else
                popups.Create(TM._("There was a server communication problem. Try again!"), TM._("Action failed!"));
        }
    }

    protected override void OnEnable()
    {
        // The avatar may have been edited.
        if (slots.Count > 0)
            slots[Stand.ShownIndex].Show(Stand.Shown);
    }

    void Activate()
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
        View.Object.Rect.Width = slots.Count <= MaxShown ? slots.Count * SlotStep : (MaxShown + 0.5f) * SlotStep;
        slot.Show(body);
    }
}

/// <summary>A button with an image of an avatar, which selects it.</summary>
public sealed class AvatarSlot : Component
{
    Texture? picture;

    /// <summary>Set if the image was taken before all accessories were loaded.</summary>
    QBBody? undressed;

    public required RawImage Picture { get; set; }

    /// <summary>Visible around the selected avatar.</summary>
    public required SceneObject Frame { get; set; }

    public bool IsSelected { set => Frame.SetActive(value); }

    public void Show(QBBody body)
    {
        picture.OrNull()?.Destroy();
        Picture.Texture = picture = AvatarPictures.TakeHead(body);
        undressed = body.Accessories.IsComplete ? null : body;
    }

    public void Choose() => FindAbove<AvatarRow>()?.Choose(this);

    protected override void Update()
    {
        if (undressed is { } body && body.Accessories.OrNull()?.IsComplete == true)
            Show(body);
    }

    protected override void OnDestroy() => picture.OrNull()?.Destroy();
}
