using Pavuro.Client.Cameras;
using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.Themes;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// Requests objects that the builder wants to place: items, new models and copies. The editor waits for them. New objects are selected and
/// follow the pointer.
/// </summary>
public sealed class EditorWorldObjectCreation : Component, ICloneHandler, IAddItemFromInventory, ICreateNewPrototype
{
    /// <summary>
    /// Seconds to wait for a response to <see cref="RequestBuiltInItem"/>. Servers with extensions always respond, even if they were busy
    /// for almost as long as the connection lasts. Others may reject it without a response.
    /// </summary>
    internal static double ResponseTimeout => QBGameControllerBase.Game.Peer.UsesExtensions ? 20 : 5;

    const int NoticeSeconds = 5;
    const float FocusSeconds = 2;

    /// <summary>The initial position, until the object follows the pointer.</summary>
    static readonly Vector3 firstPlace = new(0, 10, 0);

    EditorStateMachine machine = null!;

    /// <summary>The number of requested objects that haven't arrived. The builder may have canceled in the meantime.</summary>
    int awaited;

    /// <summary>The item id of the object that was requested last. The builder has canceled the others.</summary>
    int wantedItem;

    /// <summary>The number of requested copies without a response. Only the last one is still wanted.</summary>
    int awaitedCopies;

    /// <summary>The item for which a copy was requested; null for other copies.</summary>
    int? copiedItem;

    /// <summary>A copy that the server has confirmed. It can arrive after the response.</summary>
    int? confirmedCopy;

    /// <summary>The time limit for a new model.</summary>
    double deadline = double.PositiveInfinity;

    static QBWorldObjectClientManagerNetwork Registry => QBGameControllerBase.WOCM;

    public void Initialize(EditorStateMachine machine)
    {
        this.machine = machine;
        QBGameControllerBase.Game.World.InitializedGameQueryData += OnCreated;
        Registry.CloneWorldObjectTreeResponse += OnCloned;
    }

    public void Clone(QBWorldObjectClient original, bool goToInsert = false)
    {
        var parts = new List<QBWorldObject>();
        original.TraverseRecursiveTail(parts.Add);
        if (!CanBePlaced(parts))
            return;
        if (goToInsert)
            machine.Data[ESWaitForClone.GoToInsert] = true;
        awaitedCopies++;
        copiedItem = null;
        Registry.CloneWorldObjectTree(original, localOwner: false, setAsPreviewItem: false, cloneToRootGroup: false);
        // This may remove the original.
        WaitIn(EditorEvent.ESWaitForClone);
    }

    public void OnAddItemFromInventory(InventoryItem item)
    {
        var package = new PavuroPackageClient(new BytePacker(item.Data!), readRuntimeValues: false);
        try
        {
            package.InventoryInitialize();
            if (!CanBePlaced(package.WorldObjects.Values))
                return;
            if (package.WorldObjects.Values.All(static wo => wo.WorldObjectType == WorldObjectType.Skybox)
                && QBGameControllerBase.SkyboxManager.OrNull() is { Enabled: false })
            {
                NotificationController.Answer(TM._("Skybox cubes have no effect while the world has a theme."), null, NoticeSeconds);
                return;
            }
            LeaveFullGroups();
            // Copies an unmodified object of the same item, because its cubes are already loaded.
            if (Registry.GetUnmodifiedWorldObject(package, out int same))
            {
                Clone(Registry.GetWorldObjectClient(same)!, goToInsert: true);
                copiedItem = item.ItemID;
                return;
            }
            Add(item.ItemID);
        }
        finally
        {
            package.Destroy();
        }
    }

    /// <param name="scale">Size of a cube in meters.</param>
    public void OnAddNewPrototype(string name, float scale)
    {
        LeaveFullGroups();
        machine.Data[ESInsert.IsNewPrototype] = true;
        Await((int)BuiltInItem.CubeModel);
        deadline = Time.Real + ResponseTimeout;
        QBGameControllerBase.OperationRequests.RequestBuiltInItem(BuiltInItem.CubeModel, Registry.RootGroup.Id,
            new(scale, machine.CubeModelingStateMachine.CurrentMaterialId, QBGameControllerBase.LocalPlayer.ProfileID),
            firstPlace, Quaternion.Identity, new(scale), localOwner: false, transferOwnershipToServerOnLeave: true, OnAnswer);
    }

    protected override void Update()
    {
        HandleCopy();
        if (Time.Real < deadline)
            return;
        deadline = double.PositiveInfinity;
        if (machine.CurEvent == EditorEvent.ESWaitForSelect)
            GiveUp();
    }

    protected override void OnDestroy()
    {
        if (QBGameControllerBase.GameOrNull is not { } game)
            return;
        game.World.InitializedGameQueryData -= OnCreated;
        Registry.CloneWorldObjectTreeResponse -= OnCloned;
    }

    /// <summary>Some objects can only exist once. Shows the existing one to the builder.</summary>
    bool CanBePlaced(IEnumerable<QBWorldObject> parts)
    {
        foreach (var wo in parts)
        {
            if (!wo.IsSingletonObject() || Registry.GetWorldObjectsByType(wo.WorldObjectType) is not [var first, ..])
                continue;
            QBGameControllerBase.MainCameraManager.CurrentCamera.OrNull()?.FocusOnObject(first, FocusSeconds, Vector3.Zero, Vector3.Zero);
            NotificationController.Answer(TM._("There can be only one of this object."), null, NoticeSeconds);
            return false;
        }
        return true;
    }

    void LeaveFullGroups()
    {
        while (machine.ParentGroup?.HasInteractionFlag(InteractionFlags.CantAddChildren) == true)
            machine.Selection.ExitGroup();
    }

    void Add(int item)
    {
        Await(item);
        QBGameControllerBase.OperationRequests.AddItemToWorld(item, machine.Selection.ParentGroupID, firstPlace, Quaternion.Identity,
            localOwner: false, transferOwnershipToServerOnLeave: true, preview: false, OnAnswer);
    }

    void Await(int item)
    {
        awaited++;
        wantedItem = item;
        deadline = double.PositiveInfinity;
        WaitIn(EditorEvent.ESWaitForSelect);
    }

    /// <summary>If another new object still follows the pointer, the builder has chosen this one instead.</summary>
    void WaitIn(EditorEvent state)
    {
        var unplaced = machine.CurEvent == EditorEvent.ESInsert ? machine.SingleSelectedWO : null;
        machine.Event = state;
        if (unplaced is not null)
            Discard(unplaced);
    }

    void OnCreated(object? sender, InitializedGameQueryDataEventArgs created)
    {
        // Groups and practice models belong to the builder at first. They were requested elsewhere.
        if (created.InstigatorActorNumber != QBGameControllerBase.LocalPlayer.ActorNr || awaited == 0
            || created.RootWO is not { OwnerActorNr: 0 } root)
            return;
        awaited--;
        // Two objects can arrive in the same frame.
        if (machine is { CurEvent: EditorEvent.ESWaitForSelect, SingleSelectedWO: null } && (awaited == 0 || root.ItemId == wantedItem))
            machine.SelectWO(root.Id, addToSelection: false, showVisuals: true);
        else
            Discard(root);
    }

    void OnAnswer(Answer answer)
    {
        if (answer.IsDone)
            return;
        awaited--;
        if (awaited == 0 && machine.CurEvent == EditorEvent.ESWaitForSelect)
            GiveUp();
    }

    void OnCloned(object? sender, CloneWorldObjectTreeResponseEventArgs answer)
    {
        if (awaitedCopies == 0)
            return;
        awaitedCopies--;
        if (answer.Success)
        {
            confirmedCopy = answer.RootId;
            HandleCopy();
        }
        else if (awaitedCopies == 0 && machine.CurEvent == EditorEvent.ESWaitForClone)
        {
            // The original was deleted before the request arrived.
            if (copiedItem is { } item)
                Add(item);
            else
                GiveUp();
        }
    }

    /// <summary>Selects the confirmed copy, or removes it if the builder has canceled. It would stay inside the original.</summary>
    void HandleCopy()
    {
        if (confirmedCopy is not { } id || Registry.GetWorldObjectClient(id) is not { } copy)
            return;
        confirmedCopy = null;
        if (awaitedCopies == 0 && machine.CurEvent == EditorEvent.ESWaitForClone)
            machine.SelectWO(id, addToSelection: false, showVisuals: true);
        else
            Discard(copy);
    }

    /// <summary>Removes an object that the builder doesn't want anymore.</summary>
    static void Discard(QBWorldObjectClient wo)
    {
        string error = "";
        wo.Delete(Registry, ref error);
    }

    /// <summary>The server has rejected the object, for example because the world is full.</summary>
    void GiveUp()
    {
        NotificationController.Answer(TM._("It can't be placed."), null, NoticeSeconds);
        machine.Event = EditorEvent.ESTerrainEdit;
    }
}

/// <summary>Implemented above menus: creates copies.</summary>
public interface ICloneHandler
{
    /// <param name="goToInsert">Whether the copy can be placed anywhere, instead of being dragged from the original.</param>
    void Clone(QBWorldObjectClient original, bool goToInsert = false);
}

/// <summary>Implemented above the menu for the size of a new model.</summary>
public interface ICreateNewPrototype
{
    void OnAddNewPrototype(string name, float scale);
}
