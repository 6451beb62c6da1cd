using Pavuro.Client.Avatars;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>The toolbar with the cube tools, the material, and actions for the whole world.</summary>
public sealed class DesktopCubeModelingController : Component
{
    const int NoticeSeconds = 3, ResultSeconds = 5;

    /// <summary>Shows or hides the bar only, because the window stack controls the object itself.</summary>
    public bool IsShown
    {
        set => Bar.SetActive(value);
    }

    /// <summary>Contains everything visible.</summary>
    public required SceneObject Bar { get; set; }

    public required RawImage MaterialsButtonImage { get; set; }

    public CubeModelPopup? CubeModelPopupTemplate { get; set; }

    public UploadGameScreenshotHandler? ScreenshotTemplate { get; set; }

    /// <summary>The machine that the tools control; null before the first frame in the world.</summary>
    public CubeModelingStateMachine? Machine { get; private set; }

    /// <summary>The tool for the next click; null while an object is selected or being placed.</summary>
    public CubeModelingEvent? ToolInHand => Machine is { TargetCubeModel: not null } machine ? machine.CurrentTool : null;

    public void Initialize(CubeModelingStateMachine machine) => Machine = machine;

    public void SetMaterial(byte materialId)
    {
        MaterialsButtonImage.Texture = QBMaterialRepository.Current.GetMaterial(materialId).ButtonTexture;
        TakeInHand(materialId);
    }

    /// <summary>Selecting a cube tool also deselects the current object, so that the next click uses the tool.</summary>
    public void SetToolActive(CubeModelingEvent tool)
    {
        Machine?.Event = tool;
        if (FindAbove<DesktopEditModeController>()?.EditModeStateMachine is not { CurEvent: EditorEvent.ObjectSelected } editor
            || !editor.Selection.ParentGroupIsRoot)
            return;
        FindAbove<IUIStack>()?.PopGroups(UIGroupFlags.SceneObjectUI | UIGroupFlags.SceneObjectUISubMenu);
        editor.Selection.DeSelectAll();
        editor.Event = EditorEvent.ESTerrainEdit;
    }

    public void ShowMaterials() => FindAbove<IHandleMaterial>()?.ShowMaterialInventory();

    /// <summary>Lets the builder select the size of a new model, and then creates it.</summary>
    public void AddCubeModel()
    {
        var popup = CubeModelPopupTemplate!.Object.Copy().Get<CubeModelPopup>()!;
        popup.Initialize(Machine!.CurrentMaterialId);
        var windows = FindAbove<IUIStack>()!;
        windows.PopGroups(UIGroupFlags.SceneObjectUI | UIGroupFlags.InventoryUI | UIGroupFlags.InventoryUISubMenu
            | UIGroupFlags.SceneObjectUISubMenu);
        windows.Push(popup.Object, UIPushOption.Blocking, null, UIGroupFlags.InventoryUI);
    }

    /// <summary>Leaves the model.</summary>
    public void Exit() => FindAbove<IHandleCubeModelEdit>()?.Close();

    public void PublishGame()
    {
        if (!IsOwner)
            NotificationController.Answer(TM._("You must be the owner in order to publish game!"),
                Assets.Texture("icons/warning"), NoticeSeconds);
        else
            FindAbove<IModalPopupCreator>()?.Create(TM._("Are you sure you wish to publish your game?"), PublishCallback,
                TM._("Publish Game?"));
    }

    public void TakeScreenshot()
    {
        if (!IsOwner)
        {
            NotificationController.Answer(TM._("You must be the owner in order to take a screenshot!"),
                Assets.Texture("icons/warning"), NoticeSeconds);
            return;
        }
        var screenshot = ScreenshotTemplate!.Object.Copy().Get<UploadGameScreenshotHandler>()!;
        FindAbove<IUIStack>()!.Push(screenshot.Object, UIPushOption.Blocking | UIPushOption.HideAll, null, UIGroupFlags.Popup);
        screenshot.TakeScreenshot();
    }

    /// <summary>Another toolbar may have changed the material meanwhile, for example in the cube tutorial.</summary>
    protected override void OnEnable()
    {
        if (Machine is { } machine)
            TakeInHand(machine.CurrentMaterialId);
    }

    static void TakeInHand(byte material) =>
        QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.LaserCommands.SetCurrentCubeMaterial(material);

    static bool IsOwner => QBGameControllerBase.LocalPlayer.PlanetOwnership == PlanetOwnershipType.Owner;

    /// <summary>Static, because the toolbar may be destroyed before the response arrives.</summary>
    static void PublishCallback(bool isConfirmed, ConfirmationPopup question)
    {
        question.Pop();
        if (!isConfirmed)
            return;
        var (game, popups, stack) = (QBGameControllerBase.Game, question.FindAbove<IModalPopupCreator>()!, question.FindAbove<IUIStack>()!);
        var waiting = popups.Create().Object;
        game.OnPublishedPlanet += OnFinished;
        if (QBGameControllerBase.OperationRequests.PublishPlanet(out string error))
            return;
        EndWaiting();
        popups.Create(error, TM._("Error: "));

        void OnFinished(string result)
        {
            EndWaiting();
            NotificationController.Answer(result, null, ResultSeconds);
        }

        void EndWaiting()
        {
            game.OnPublishedPlanet -= OnFinished;
            stack.Close(waiting);
        }
    }
}
