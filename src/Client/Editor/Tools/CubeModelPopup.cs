using Pavuro.Client.UI;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>Lets builders select the size of a new model, with a preview of its material.</summary>
public sealed class CubeModelPopup : Component
{
    byte materialID;

    /// <summary>Set by the template, one for each size.</summary>
    public RawImage?[] Pictures { get; set; } = [];

    /// <param name="materialID">Replaced by the default material if it can only be used for terrain.</param>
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

    /// <param name="scale">Size of a cube in meters.</param>
    public void OnModelScalePressed(float scale)
    {
        var (creation, materials) = (FindAbove<ICreateNewPrototype>(), FindAbove<IMaterialClicked>());
        FindAbove<IUIStack>()?.Close(Object);
        materials?.OnMaterialClicked(materialID);
        creation?.OnAddNewPrototype("", scale);
    }
}
