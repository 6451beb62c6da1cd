using Pavuro.Client.World;

namespace Pavuro.Client.Accessories;

/// <summary>The pool's templates for dressing avatars.</summary>
public static class AccessoriesPool
{
    extension(TemplatePool pool)
    {
        public Texture AvatarAccessoryMoveIcon { get => pool.Get<Texture>(); set => pool.Set(value); }
    }
}
