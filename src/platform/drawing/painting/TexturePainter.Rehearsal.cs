using System.Numerics;

namespace Kestrum.Platform;

// Without a card, the first stroke of each kind waits for a shader: so they are made while a new player reads, or behind the first loading screen.
public sealed unsafe partial class TexturePainter
{
    /// <summary>In pixels. Letters and waves of sound fill pictures of any size, and for those a driver makes other shaders than for a power of two.</summary>
    const int EvenSize = 4, OddSize = 6;

    int rehearsed;

    /// <summary>Things that wear what sticks on paint and on windows, as a car will once its owner has been to the shop.</summary>
    internal IEnumerable<MeshView> Wearing(Mesh mesh)
    {
        foreach ((Material material, int size) in new (Material, int)[] { (new() { ClearCoat = 1 }, OddSize), (new() { ClearCoat = 1, Roughness = 0.2f }, OddSize), (new() { Kind = MaterialKind.Glass, Roughness = 0 }, EvenSize) })
        {
            var view = new MeshView { Mesh = mesh, Materials = [material] };
            var overlays = new RenderTexture { Width = size, Height = size };
            Clear(overlays, Color.Clear);
            view.Change(mesh.Slots[0].Name).OverlayMap = overlays;
            yield return view;
        }
    }

    /// <summary>Paints where nobody sees it, since the first time of each kind holds up a picture for 50 ms and more. False when none is left.</summary>
    internal bool RehearseNext(Mesh mesh)
    {
        var picture = new RenderTexture { Width = EvenSize, Height = EvenSize };
        var target = new RenderTexture { Width = EvenSize, Height = EvenSize };
        switch (rehearsed++)
        {
            case 0: Draw(target, "overlap", default, picture, picture); break;
            case 1: Draw(target, "sound", default, new RenderTexture { Width = OddSize, Height = OddSize }); break;
            case 2: Fill(target, mesh, slot: 0, Color.White); break;
            case 3: Spray(target, new SceneObject("sprayed").Add(new MeshView { Mesh = mesh }), mesh.Slots[0].Name, new Cloud(mesh.Bounds.Center, mesh.Bounds.Size.Length()), Color.White); break;
            case 4: Stick(EvenSize); break;
            case 5: Stick(OddSize); break;
            default: return false;
        }
        return true;

        void Stick(int size)
        {
            (picture.Width, picture.Height) = (size, size);
            Clear(picture, Color.White);
            var skin = new Skin([new SkinPiece(mesh, mesh.Slots[0].Name, Matrix4x4.Identity)]);
            this.Stick(target, skin, [new Overlay { Picture = picture, Normal = Vector3.UnitY, Up = Vector3.UnitZ, Size = Vector2.One, Tint = Color.White }]);
            this.Stick(target, skin, [], mesh.Bounds.Center, mesh.Bounds.Size.Length());
        }
    }
}
