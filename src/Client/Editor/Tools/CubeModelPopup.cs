using Pavuro.Client.UI;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>Offers the sizes in which a new model can be begun, each with a cube of its material.</summary>
public sealed class CubeModelPopup : Component
{
    byte materialID;

    /// <summary>The template names them: one for each size.</summary>
    public RawImage?[] Pictures { get; set; } = [];

    /// <param name="materialID">What can't be built with outside of terrains gives way to the usual material.</param>
    public void Initialize(byte materialID)
    {
        var material = QBMaterialRepository.Current.GetMaterial(materialID);
        if (material.IsDestructible || !material.IsUnlocked)
            (materialID, material) = (QBMaterialRepository.DEFAULT_MATERIAL_ID,
                QBMaterialRepository.Current.GetMaterial(QBMaterialRepository.DEFAULT_MATERIAL_ID));
        this.materialID = materialID;
        foreach (var picture in Pictures)
            picture!.Texture = material.ButtonTexture;
    }

    /// <param name="scale">Metres that a cube is long.</param>
    public void OnModelScalePressed(float scale)
    {
        var (creation, materials) = (FindAbove<ICreateNewPrototype>(), FindAbove<IMaterialClicked>());
        FindAbove<IUIStack>()?.Close(Object);
        materials?.OnMaterialClicked(materialID);
        creation?.OnAddNewPrototype("", scale);
    }
}
