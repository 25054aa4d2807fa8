namespace Kestrum;

static class PartInHand
{
    extension(PlayerState state)
    {
        /// <summary>The part that he carries.</summary>
        public MainCarPart? HeldPart => state.entHeldMain as MainCarPart;
    }
}
