using Pavuro.Client.World;

namespace Pavuro.Client.Cosmetics;

/// <summary>The pool's templates for dressing avatars.</summary>
public static class CosmeticsPool
{
    extension(TemplatePool pool)
    {
        public Texture AvatarAccessoryMoveIcon { get => pool.Get<Texture>(); set => pool.Set(value); }
    }
}
