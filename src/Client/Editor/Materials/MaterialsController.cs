using Pavuro.Client.Editor;
using Pavuro.Client.Inventory;
using Pavuro.Client.UI;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>The tools for cubes, and the window in which the builder chooses a material.</summary>
public class MaterialsController : Component, IMaterialClicked, IHandleMaterial
{
    TabState? page;
    InventoryController? window;
    byte current;

    /// <summary>While the window is open.</summary>
    Action<byte>? chosen;

    /// <summary>Told with each new material.</summary>
    public event Action<byte>? MaterialChange;

    // Builders and players with their avatars choose from the same window, so it comes from one place.

    public InventoryController WindowTemplate { get; set; } = null!;

    public MaterialViewItem MaterialTemplate { get; set; } = null!;

    public int SlotsPerPage { get; set; } = 60;

    public DesktopCubeModelingController? ToolsTemplate { get; set; }

    protected DesktopCubeModelingController? Tools { get; private set; }

    protected CubeModelingStateMachine Machine { get; private set; } = null!;

    public void Initialize(CubeModelingStateMachine machine)
    {
        Machine = machine;
        if (ToolsTemplate.OrNone() is not null)
            Tools = Show(ToolsTemplate!, UIGroupFlags.MainUI, null);
    }

    public virtual void OnMaterialChanged(byte materialId)
    {
        Tools.OrNone()?.SetMaterial(materialId);
        MaterialChange?.Invoke(materialId);
    }

    public void ShowMaterialInventory() => Choose(Machine.CurrentMaterialId, BuildWith);

    /// <summary>Lets the builder choose a material for something.</summary>
    /// <param name="chosen">Not told when he closes the window without a choice.</param>
    public void Choose(byte current, Action<byte> chosen)
    {
        if (window != null)
            return;
        (this.current, this.chosen) = (current, chosen);
        window = WindowTemplate.Object.Copy().Get<InventoryController>()!;
        window.OnPageTurned = direction =>
        {
            page!.UpdatePage(direction);
            UpdateContent();
        };
        window.Initialize(SlotsPerPage);
        page ??= new("", SlotsPerPage);
        page.SlotCount = QBMaterialRepository.Current.MaterialCount;
        var stack = FindAbove<IUIStack>()!;
        stack.PopGroups(UIGroupFlags.InventoryUI | UIGroupFlags.InventoryUISubMenu);
        stack.Push(window.Object, UIPushOption.Blocking, () =>
        {
            window = null;
            this.chosen = null;
        }, UIGroupFlags.InventoryUI);
        UpdateContent();
    }

    public void OnMaterialClicked(byte materialId)
    {
        var use = chosen ?? BuildWith;
        FindAbove<IUIStack>()?.Close(window.OrNone()?.Object);
        use(materialId);
    }

    protected DesktopCubeModelingController Show(DesktopCubeModelingController template, UIGroupFlags group, Action? onPop)
    {
        var tools = template.Object.Copy(Object).Get<DesktopCubeModelingController>()!;
        tools.Initialize(Machine);
        FindAbove<IUIStack>()!.Push(tools.Object, UIPushOption.None, onPop, group);
        tools.SetMaterial(Machine.CurrentMaterialId);
        return tools;
    }

    void BuildWith(byte material) => Machine.CurrentMaterialId = material;

    void UpdateContent()
    {
        window!.Open(0, page!);
        for (int id = 0; id < page!.SlotCount; id++)
        {
            if (!page.SlotIndexIsInRange(id))
                continue;
            var item = MaterialTemplate.Object.Copy().Get<MaterialViewItem>()!;
            window.AddObject(item.Object, page.IndexOnPage(id));
            item.Initialize((byte)id, id == current);
        }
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
