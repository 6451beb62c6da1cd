/*
 * Gives a MaterialsController the templates for its window. AddTo sets the window, the item for a
 * material and the number of slots on a page, and each item brings along the template of its
 * purchase popup.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.UI;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>The window for choosing the material of cubes.</summary>
static class MaterialScreens
{
    /// <summary>
    /// One page holds 10 * 6 = 60 materials. The window gets the same number of columns, so the two
    /// stay in step.
    /// </summary>
    const int Columns = 10, Rows = 6;

    const float Size = 100;

    /// <summary>Shows all materials on one page.</summary>
    internal static void AddTo(MaterialsController materials)
    {
        materials.WindowTemplate = InventoryScreens.Window("Materials", "materials", TM.N_("Materials"), PavuroControls.ChangeMaterial,
            Columns, new(Size), hasTabs: false);
        (materials.MaterialTemplate, materials.SlotsPerPage) = (Material(), Columns * Rows);
    }

    static MaterialViewItem Material()
    {
        var picture = new TextureView("Picture") { Anchor = Anchor.Fill, Margins = 6 };
        var chosen = Pieces.Chosen();
        var locked = new Picture("Locked") { Anchor = Anchor.BottomRight, Position = new(-6, 6), Sprite = Assets.Texture("icons/lock"),
            Size = new(32), Color = Look.Accent };
        var (explanation, info) = (new ToolTip(), InventoryScreens.Info(button => button.FindAbove<MaterialViewItem>()?.OnInfoClick()));
        // Hidden at first, and shown by the HoverEnabler below.
        info.SetActive(false);
        // The chosen background comes first and lies behind the picture, whose margin of 6 leaves
        // its edge visible.
        return new PushButton("Material")
        {
            Look = ButtonLook.Quiet, Anchor = Anchor.Fill, Components = { explanation, new HoverEnabler { ObjectToEnable = info } },
            Children = { chosen, picture, locked, info },
            OnClick = button => button.Get<MaterialViewItem>()?.OnClick(),
        }.Add(new MaterialViewItem { Picture = picture, LockedImage = locked, SelectedBackground = chosen, ToolTip = explanation,
            PopupTemplate = MaterialDetails() });
    }

    static MaterialPurchasePopup MaterialDetails()
    {
        var (model, previewer) = InventoryScreens.OfferedModel();
        // One full turn takes 6 seconds.
        previewer.DegreesPerSecond = 60;
        // Question sets window before the popup is created, so the popup can refer to it.
        return Prices.Question("Material", model, out var window).Add(new MaterialPurchasePopup { Previewer = previewer, Window = window });
    }
}
