/*
 * Shows the body of a class and lets builders choose another from a list. The selection menu asks
 * the nearest IHandleSpawnRoleAvatarSelectionData above it for the bodies; the controller here
 * answers from its cache or after a query. A click only sends the body's id to the server: neither
 * menu changes its display until the spawn point raises OnBodyUpdate. The looks menu then renews
 * its preview after a few frames, and the selection menu moves its mark. The controller owns the
 * loaded packages, and the menus merely display them.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Roles;
using Pavuro.Client.RoleScreens;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>Shows the appearance of a class, and lets builders replace its body.</summary>
public sealed class SpawnRoleLooksEditorMenu : Component
{
    /// <summary>Frames until the new body is assembled.</summary>
    const int FramesUntilComplete = 3;

    /// <summary>
    /// A delay of -1 means that no renewal is due; zero or more is the number of frames still to
    /// wait.
    /// </summary>
    int spawnRoleId = -1, renewPreviewerFrameDelay = -1;
    QBAvatarSpawnRoleCreator? spawnRole;

    public required SpawnRolePreviewer SpawnRolePreviewer { get; set; }

    public required SpawnRoleAvatarSelectionMenu AvatarSelectionTemplate { get; set; }

    public void Initialize(QBAvatarSpawnRoleCreator spawnRole)
    {
        (this.spawnRole, spawnRoleId) = (spawnRole, spawnRole.Id);
        spawnRole.OnBodyUpdate += OnSpawnRoleBodyUpdate;
        Show();
    }

    public void OnAvatarChangeButtonPressed()
    {
        var chooser = AvatarSelectionTemplate.Object.Copy().Get<SpawnRoleAvatarSelectionMenu>()!;
        // Pushed before Initialize, which searches upward from the new menu for the source of the
        // bodies.
        FindAbove<IUIStack>()?.Push(chooser.Object, UIPushOption.InvisibleBlocker, null, UIGroupFlags.InventoryUI, Object);
        chooser.Initialize(spawnRoleId);
    }

    protected override void Update()
    {
        // Starting at 3, four updates see 3, 2, 1 and 0, and the fourth calls Show. The decrement
        // then leaves -1, which stops the count.
        if (renewPreviewerFrameDelay >= 0 && renewPreviewerFrameDelay-- == 0)
            Show();
    }

    protected override void OnDestroy() => spawnRole?.OnBodyUpdate -= OnSpawnRoleBodyUpdate;

    /// <summary>
    /// Each update restarts the count, so several in quick succession lead to a single renewal.
    /// </summary>
    void OnSpawnRoleBodyUpdate() => renewPreviewerFrameDelay = FramesUntilComplete;

    void Show()
    {
        SpawnRolePreviewer.Show(spawnRole!.AvatarPrototype?.SceneObject);
        SpawnRolePreviewer.StartActiveAnimation();
    }
}

/// <summary>Lets builders select a body for a class, from those that the server offers.</summary>
public sealed class SpawnRoleAvatarSelectionMenu : Component
{
    readonly List<SpawnRoleAvatarSelectionElement> selectionElements = [];
    int spawnRoleId;
    /// <summary>
    /// The body last clicked in this menu, or null before the first click. It only decides between
    /// identical bodies and doesn't prove that the server has accepted the choice.
    /// </summary>
    int? lastSelected;
    QBAvatarSpawnRoleCreator? spawnRole;

    public required SceneObject AvatarElementContainer { get; set; }

    /// <summary>Visible until the bodies have arrived.</summary>
    public required SceneObject LoadingWheel { get; set; }

    public required SpawnRoleAvatarSelectionElement AvatarSelectionElementTemplate { get; set; }

    public void Initialize(int spawnRoleId)
    {
        this.spawnRoleId = spawnRoleId;
        spawnRole = QBGameControllerBase.WOCM.GetWorldObjectClient(spawnRoleId) as QBAvatarSpawnRoleCreator;
        spawnRole?.OnBodyUpdate += MarkChosen;
        // Comes last because Fill runs within this call if the bodies are cached, and it needs
        // spawnRole to mark the current one.
        FindAbove<IHandleSpawnRoleAvatarSelectionData>()?.TryGetSpawnRoleAvatarSelectionData(Fill);
    }

    /// <summary>The menu stays open, so that the builder can try others.</summary>
    public void OnAvatarSelected(int avatarId)
    {
        lastSelected = avatarId;
        QBGameControllerBase.OperationRequests.SetSpawnRoleBody(spawnRoleId, avatarId);
    }

    protected override void OnDestroy() => spawnRole?.OnBodyUpdate -= MarkChosen;

    void Fill(IReadOnlyList<SpawnRoleAvatarSelectionData> bodies)
    {
        // The controller keeps this callback until the server answers, even if the menu was closed
        // in the meantime.
        if (this == null)
            return;
        LoadingWheel.SetActive(false);
        foreach (var body in bodies)
        {
            var element = AvatarSelectionElementTemplate.Object.Copy(AvatarElementContainer).Get<SpawnRoleAvatarSelectionElement>()!;
            element.Initialize(body);
            selectionElements.Add(element);
        }
        // An OnBodyUpdate before this point found no elements to mark.
        MarkChosen();
    }

    /// <summary>
    /// A class doesn't store the id of its body, so this compares the cubes. If several are identical, the one that was clicked is marked.
    /// </summary>
    void MarkChosen()
    {
        var alike = selectionElements.FindAll(element => element.Shows(spawnRole?.Body));
        // If bodies 4 and 9 have the same cubes and 9 was clicked, 9 is marked; without a click
        // it's the first in the list. If 7 was clicked but the class still has another body, 7
        // isn't among those alike, so the mark stays on the current body. Without any match, no
        // element is marked.
        var chosen = alike.Find(element => element.AvatarId == lastSelected).OrNull() ?? alike.FirstOrDefault();
        foreach (var element in selectionElements)
            element.SelectedMark.SetActive(element == chosen);
    }
}

/// <summary>A body in the selection. Attached to a button.</summary>
public sealed class SpawnRoleAvatarSelectionElement : Component
{
    SpawnRoleAvatarSelectionData body = null!;

    public required SpawnRolePreviewer SpawnRolePreviewer { get; set; }

    public required SceneObject SelectedMark { get; set; }

    public int AvatarId => body.AvatarId;

    public void Initialize(SpawnRoleAvatarSelectionData body)
    {
        this.body = body;
        SpawnRolePreviewer.Show(body.Avatar.SceneObject);
    }

    public void OnSelected() => FindAbove<SpawnRoleAvatarSelectionMenu>()?.OnAvatarSelected(AvatarId);

    internal bool Shows(QBBody? other)
    {
        // Required by the comparison as a ref argument; its value isn't used here.
        int author = 0;
        return other?.CompareWithPavuroPackage(body.Avatar, body.Package, ref author) == true;
    }
}

/// <summary>A body that the server offers.</summary>
/// <param name="Avatar">Not part of the world.</param>
/// <param name="AvatarId">The body's id on the server.</param>
public sealed record SpawnRoleAvatarSelectionData(QBWorldObjectClient Avatar, PavuroPackageClient Package, int AvatarId);

/// <summary>Implemented above the menus that need the bodies.</summary>
public interface IHandleSpawnRoleAvatarSelectionData
{
    /// <summary>Calls back immediately, or when the server has responded.</summary>
    void TryGetSpawnRoleAvatarSelectionData(Action<IReadOnlyList<SpawnRoleAvatarSelectionData>> onReceived);
}

/// <summary>Requests the available bodies from the server once, and caches them.</summary>
public sealed class SpawnRoleAvatarSelectionDataController : Component, IHandleSpawnRoleAvatarSelectionData
{
    const string NumberKey = "DBId";

    /// <summary>
    /// Null until the server has answered. An empty list counts as an answer and isn't requested
    /// again.
    /// </summary>
    List<SpawnRoleAvatarSelectionData>? avatarSelectionDataList;
    /// <summary>
    /// The callbacks that wait for the answer. Not null also means that OnReceived is already
    /// subscribed.
    /// </summary>
    Action<IReadOnlyList<SpawnRoleAvatarSelectionData>>? onDataReceived;

    public void TryGetSpawnRoleAvatarSelectionData(Action<IReadOnlyList<SpawnRoleAvatarSelectionData>> onReceived)
    {
        if (avatarSelectionDataList is not null)
        {
            onReceived(avatarSelectionDataList);
            return;
        }
        // Subscribes for the first waiting caller only. If two menus wait, OnReceived still runs
        // once and calls both.
        if (onDataReceived is null)
            QBGameControllerBase.Game.ReceivedAvatarBodiesFromQuery += OnReceived;
        onDataReceived += onReceived;
        QBGameControllerBase.OperationRequests.GetAvatarBodies();
    }

    protected override void OnDestroy()
    {
        if (QBGameControllerBase.GameOrNull is { } game)
            game.ReceivedAvatarBodiesFromQuery -= OnReceived;
        // The menus receive references to these bodies, so the packages have to last as long as
        // this component.
        foreach (var body in avatarSelectionDataList ?? [])
            body.Package.Destroy();
    }

    void OnReceived(object? sender, ReceivedItemFromQueryEventArgs answer)
    {
        QBGameControllerBase.Game.ReceivedAvatarBodiesFromQuery -= OnReceived;
        avatarSelectionDataList = [];
        var stream = answer.PavuroData;
        // The stream holds packages back to back. Each constructor call must advance the position
        // past its own package, or the loop wouldn't end.
        while (stream.Position < stream.Length)
            Add(new(stream, readRuntimeValues: true));
        // The list is complete by now, so a callback that asks for the bodies again gets them
        // immediately.
        onDataReceived?.Invoke(avatarSelectionDataList);
        onDataReceived = null;
    }

    void Add(PavuroPackageClient package)
    {
        try
        {
            package.InventoryInitialize();
            var body = package.Root!;
            body.SceneObject.SetActive(false);
            // The id is read before the list grows, so a package that fails at any step in this
            // block is destroyed without having been listed, and the other bodies stay available.
            avatarSelectionDataList!.Add(new(body, package, body.RunTimeData.GetDataValue<int>(NumberKey)));
        }
        catch (Exception exception) when (exception is not OutOfMemoryException)
        {
            Log.Warning($"Ignored an invalid body from the server: {exception.Message}");
            package.Destroy();
        }
    }
}
