using Pavuro.Client.Editor;
using Pavuro.Client.UI;

namespace Pavuro.Client.Editor;

/// <summary>Shows different tools while a single model is being edited.</summary>
public sealed class MaterialsControllerEditMode : MaterialsController, IHandleCubeModelEdit
{
    DesktopCubeModelingController? modelTools;
    Action? closeCallback;

    public required DesktopCubeModelingController ModelToolsTemplate { get; set; }

    public override void OnMaterialChanged(byte materialId)
    {
        base.OnMaterialChanged(materialId);
        modelTools.OrNull()?.SetMaterial(materialId);
    }

    public void Open(Action closeCallback)
    {
        this.closeCallback = closeCallback;
        FindAbove<IUIStack>()!.PopGroups(UIGroupFlags.SceneObjectUI | UIGroupFlags.SceneObjectUISubMenu);
        Tools.OrNull()?.IsShown = false;
        // Disables the key, because pressing it by mistake would leave the model.
        FindAbove<IShortcutKeyRegister>()?.RegisterShortcutKey(PavuroControls.TogglePlayInEditor, KeyState.Down, static () => { });
        modelTools = Show(ModelToolsTemplate, UIGroupFlags.Default, OnModelToolsPopped);
    }

    public void Close() => closeCallback?.Invoke();

    public void PutAway() => FindAbove<IUIStack>()?.Close(modelTools.OrNull()?.Object);

    void OnModelToolsPopped()
    {
        modelTools = null;
        FindAbove<IShortcutKeyUnRegister>()?.UnRegisterShortcutKey(PavuroControls.TogglePlayInEditor, KeyState.Down);
        closeCallback?.Invoke();
        closeCallback = null;
        Tools.OrNull()?.IsShown = true;
    }
}

/// <summary>Shows the tools for editing a single model.</summary>
public interface IHandleCubeModelEdit
{
    /// <param name="closeCallback">Called when the builder closes the tools.</param>
    void Open(Action closeCallback);

    /// <summary>Called when the builder wants to leave the model.</summary>
    void Close();

    /// <summary>Called when the model has been left.</summary>
    void PutAway();
}
