/*
 * Gives the builder a set of cube tools for the terrain, a second set while a single model is
 * edited, and a window of materials. Initialize must run first, because both sets and the window
 * read the shared state machine. Choose opens the window and keeps the caller's callback, which
 * OnMaterialClicked calls with the material. Open covers the terrain tools with the model tools,
 * and popping those from the UI stack undoes it.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.UI;
using Pavuro.Cubes;

namespace Pavuro.Client.Inventory;

/// <summary>The builder's tools for cubes, and the window in which he chooses a material.</summary>
public sealed class MaterialsControllerEditMode : Component, IMaterialClicked, IHandleMaterial, IHandleCubeModelEdit
{
    CubeModelingStateMachine machine = null!;
    DesktopCubeModelingController? terrainTools, modelTools;
    Action? closeCallback;
    /// <summary>
    /// Kept when the window closes, so that the next one opens at the same page.
    /// </summary>
    TabState? page;
    InventoryController? window;
    byte current;
    /// <summary>
    /// Belongs to the latest Choose that opened a window.
    /// </summary>
    Action<byte>? chosen;

    /// <summary>Told with each new material.</summary>
    public event Action<byte>? MaterialChange;

    // The scene fills these in.

    public InventoryController? WindowTemplate { get; set; }

    public MaterialViewItem? MaterialTemplate { get; set; }

    public int SlotsPerPage { get; set; } = 60;

    public DesktopCubeModelingController? TerrainToolsTemplate { get; set; }

    /// <summary>While a single model is built.</summary>
    public DesktopCubeModelingController? ModelToolsTemplate { get; set; }

    public void Initialize(CubeModelingStateMachine machine)
    {
        this.machine = machine;
        terrainTools = Show(TerrainToolsTemplate!, UIGroupFlags.MainUI, null);
    }

    public void OnMaterialChanged(byte materialId)
    {
        // Either set can be missing: the model tools exist only from Open until they are popped.
        terrainTools.OrNone()?.SetMaterial(materialId);
        modelTools.OrNone()?.SetMaterial(materialId);
        MaterialChange?.Invoke(materialId);
    }

    public void ShowMaterialInventory() => Choose(machine.CurrentMaterialId, material => machine.CurrentMaterialId = material);

    /// <summary>Lets the builder choose a material for something.</summary>
    /// <param name="chosen">Not told when he closes the window without a choice.</param>
    public void Choose(byte current, Action<byte> chosen)
    {
        // While a window is open, a second request is dropped and the first caller still gets the
        // choice.
        if (window != null)
            return;
        (this.current, this.chosen) = (current, chosen);
        window = WindowTemplate!.Object.Copy().Get<InventoryController>()!;
        window.OnPageTurned = direction =>
        {
            page!.TurnPage(direction);
            UpdateContent();
        };
        window.Initialize(SlotsPerPage);
        page ??= new("", SlotsPerPage);
        // Set at each opening, because the page outlives the window and the number of materials
        // may have changed.
        page.SlotCount = QBMaterialRepository.Current.MaterialCount;
        var stack = FindAbove<IUIStack>()!;
        stack.PopGroups(UIGroupFlags.InventoryUI | UIGroupFlags.InventoryUISubMenu);
        // Clearing the field when the window is popped, for whatever reason, is what lets Choose
        // open another.
        stack.Push(window.Object, UIPushOption.Blocking, () => window = null, UIGroupFlags.InventoryUI);
        UpdateContent();
    }

    public void OnMaterialClicked(byte materialId)
    {
        // The window goes first, so that the callback can already call Choose again.
        FindAbove<IUIStack>()?.PopGroups(UIGroupFlags.InventoryUI | UIGroupFlags.InventoryUISubMenu);
        chosen?.Invoke(materialId);
    }

    void UpdateContent()
    {
        window!.Open(0, page!);
        // Material ids double as slot indexes, from 0 to the count minus 1. They must fit in a
        // byte, so 255 is the highest usable id.
        for (int id = 0; id < page!.SlotCount; id++)
        {
            if (!page.IsOnPage(id))
                continue;
            var item = MaterialTemplate!.Object.Copy().Get<MaterialViewItem>()!;
            window.AddObject(item.Object, page.IndexOnPage(id));
            item.Initialize((byte)id, id == current);
        }
    }

    public void Open(Action closeCallback)
    {
        this.closeCallback = closeCallback;
        FindAbove<IUIStack>()!.PopGroups(UIGroupFlags.SceneObjectUI | UIGroupFlags.SceneObjectUISubMenu);
        terrainTools!.IsShown = false;
        modelTools = Show(ModelToolsTemplate!, UIGroupFlags.Default, OnModelToolsPopped);
    }

    /// <summary>
    /// Only tells the callback, which has to remove the tools. Does nothing once they have been
    /// popped.
    /// </summary>
    public void Close() => closeCallback?.Invoke();

    DesktopCubeModelingController Show(DesktopCubeModelingController template, UIGroupFlags group, Action? onPop)
    {
        var tools = template.Object.Copy(Object).Get<DesktopCubeModelingController>()!;
        tools.Initialize(machine);
        FindAbove<IUIStack>()!.Push(tools.Object, UIPushOption.None, onPop, group);
        // OnMaterialChanged reaches only tools that exist, so new ones get the current material
        // here.
        tools.SetMaterial(machine.CurrentMaterialId);
        return tools;
    }

    /// <summary>
    /// Runs however the model tools are closed. The callback is dropped after its call, so a later
    /// Close can't repeat it.
    /// </summary>
    void OnModelToolsPopped()
    {
        modelTools = null;
        closeCallback?.Invoke();
        closeCallback = null;
        terrainTools.OrNone()?.IsShown = true;
    }
}

/// <summary>Found above the materials: takes the one that was clicked.</summary>
public interface IMaterialClicked
{
    void OnMaterialClicked(byte materialId);
}

/// <summary>Found above the tools: hears which material they use, and offers others.</summary>
public interface IHandleMaterial
{
    void OnMaterialChanged(byte materialId);

    void ShowMaterialInventory();
}

/// <summary>Shows the tools for a single model.</summary>
public interface IHandleCubeModelEdit
{
    /// <param name="closeCallback">The builder closes them.</param>
    void Open(Action closeCallback);

    void Close();
}
