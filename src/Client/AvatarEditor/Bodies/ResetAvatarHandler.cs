/*
 * Requests the original version of the visible avatar and shows it beside the current one, both at
 * the same angle. Row must be set before Start, or the window stays a mere preview without a
 * request. Accepting sends the reset, closes the window and leaves it to the row to swap the
 * bodies when the new one arrives.
 */
using Pavuro.Client.Accessories;
using Pavuro.Client.Avatars;
using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.AvatarEditor;

/// <summary>Shows an avatar beside its original version, to reset it. Both rotate, automatically or by dragging.</summary>
public sealed class ResetAvatarHandler : Component, IPointerDown, IDrag, IPointerUp
{
    const float DegreesPerSecond = 15, DegreesPerPixel = 0.45f;

    /// <summary>
    /// Owned by this window and null until the answer arrives. Then shows its body, so it lives
    /// until OnDestroy.
    /// </summary>
    PavuroPackageClient? original;
    bool isHeld;

    public AvatarRow Row { get; set; } = null!;

    public required OutfitPreviewer Now { get; set; }

    public required OutfitPreviewer Then { get; set; }

    /// <summary>Rotates until the original version has loaded.</summary>
    public required SceneObject Spinner { get; set; }

    public required Button AcceptButton { get; set; }

    static QBNetworkGame Game => QBGameControllerBase.Game;

    public void Accept()
    {
        // The callback may run after this window has closed and another avatar is visible, so the
        // former body is remembered now.
        var (row, former) = (Row, Row.Stand.Shown);
        QBGameControllerBase.OperationRequests.ResetAvatar(former.Id, row.AwaitBody(original => row.Replace(former, original)));
        FindAbove<IUIStack>()?.Close(Object);
    }

    public void OnPointerDown(PointerEvent e) => isHeld = true;

    public void OnPointerUp(PointerEvent e) => isHeld = false;

    /// <summary>
    /// Dividing by the canvas scale makes the turn independent of it: 200 pixels to the right at
    /// scale 2 give -45 degrees.
    /// </summary>
    public void OnDrag(PointerEvent e) => Turn(-e.Delta.X / (Object.GetAbove<Canvas>()?.Scale ?? 1) * DegreesPerPixel);

    protected override void Start()
    {
        AcceptButton.Interactable = false;
        // The window is only being previewed.
        if (Row == null)
            return;
        Now.Show((QBBodyObject)Row.Stand.Shown.Component!);
        // Subscribed before the request is sent, so that the answer can't be missed.
        Game.ReceivedItemFromQuery += OnReceived;
        QBGameControllerBase.OperationRequests.GetResetAvatar(Row.Stand.Shown.Id);
    }

    protected override void Update()
    {
        if (!isHeld)
            Turn(DegreesPerSecond * Time.Delta);
    }

    protected override void OnDestroy()
    {
        if (QBGameControllerBase.GameOrNull is { } game)
            game.ReceivedItemFromQuery -= OnReceived;
        original?.Destroy();
    }

    void OnReceived(object? sender, ReceivedItemFromQueryEventArgs answer)
    {
        // Takes a single answer. Another one would replace the package without destroying it.
        Game.ReceivedItemFromQuery -= OnReceived;
        original = new(answer.PavuroData, readRuntimeValues: false);
        original.InventoryInitialize();
        original.Root!.SceneObject.SetActive(false);
        Spinner.SetActive(false);
        AcceptButton.Interactable = true;
        Then.Show((QBBodyObject)original.Root.Component!);
    }

    void Turn(float degrees)
    {
        Now.Turned += degrees;
        // Copies the angle instead of adding to it, so the two can't drift apart.
        Then.Turned = Now.Turned;
    }
}
