using Pavuro.Client.Inventory;

namespace Pavuro.Client.Editor;

/// <summary>The root of the screens in edit mode.</summary>
public interface IEditModeUI
{
    /// <summary>The builder tries the world out.</summary>
    bool PlayInEditor { get; }

    /// <summary>What the builder has. Null before the server has sent it.</summary>
    PlayerInventoryRepository? PlayerInventoryRepository { get; set; }

    /// <summary>What he can buy. Null before the server has sent it.</summary>
    ClientShopRepository? ClientShopRepository { get; set; }

    /// <summary>Things snap to whole cells.</summary>
    bool IsGridSnap { get; }
}
