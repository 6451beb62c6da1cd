/*
 * Decides whether an item from the player's inventory may be sold, and leaves the answer in
 * IsSellable. Enter settles the simple cases: the player's own items pass, while a missing or not
 * resellable one ends the state without an answer. For other items it requests the original,
 * OnOriginal stores what arrives, and Execute compares both versions.
 */
using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>Checks whether the player can sell an item. Items by other creators must have been changed enough.</summary>
public sealed class ESAddToMarketPlaceState : ESStateBase
{
    /// <summary>Key in the machine's data: the item's id.</summary>
    public const string ItemID = "ItemID";

    /// <summary>
    /// The player's version of the item, set only when a comparison is needed.
    /// </summary>
    byte[] own = [];
    BytePacker? original;

    /// <summary>Null until the original has arrived.</summary>
    public bool? IsSellable { get; private set; }

    protected override void Enter(EditorStateMachine machine)
    {
        (original, IsSellable) = (null, null);
        var item = machine.Data.GetValueOrDefault(ItemID) is int id
            ? QBGameControllerBase.EditModeUI?.PlayerInventoryRepository?.FindItem(id)
            : null;
        if (item is null)
        {
            Log.Error("Item not found");
            machine.PopState();
        }
        else if (item.AuthorProfileID == QBGameControllerBase.LocalPlayer.ProfileID)
        {
            IsSellable = true;
            machine.PopState();
        }
        else if (!item.Resellable)
        {
            Log.Error("Is not resellable");
            machine.PopState();
        }
        else
        {
            own = item.Data!;
            // Subscribed before the request is sent, so that the answer can't be missed.
            QBGameControllerBase.Game.ReceivedItemFromQuery += OnOriginal;
            QBGameControllerBase.OperationRequests.RequestMarketPlaceItem(item.ItemID);
        }
    }

    protected override void Execute(EditorStateMachine machine)
    {
        // Waits for the original, and keeps a finished comparison from running again.
        if (original is null || IsSellable is not null)
            return;
        var (first, changed) = (Open(original), Open(new(own)));
        // A result equal to the threshold still passes.
        IsSellable = PavuroPackageClient.Compare(first, changed) <= CommonValues.CompareThreshold;
        first.Destroy();
        changed.Destroy();
        // Only a refusal ends the state here. After a pass it stays active, with the answer ready
        // to be read.
        if (IsSellable == false)
            machine.PopState();

        static PavuroPackageClient Open(BytePacker data)
        {
            var package = new PavuroPackageClient(data, readRuntimeValues: false);
            package.InventoryInitialize();
            return package;
        }
    }

    /// <summary>
    /// Removing a handler that isn't subscribed does nothing, so this suits all paths through
    /// Enter.
    /// </summary>
    protected override void Exit(EditorStateMachine machine) => QBGameControllerBase.Game.ReceivedItemFromQuery -= OnOriginal;

    void OnOriginal(object? sender, ReceivedItemFromQueryEventArgs answer)
    {
        QBGameControllerBase.Game.ReceivedItemFromQuery -= OnOriginal;
        original = answer.PavuroData;
    }
}
