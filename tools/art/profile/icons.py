"""Icons of categories, of places on the body, and of the profile: 32 x 32 round (0, 0), as in shared/icons.py."""
from art.shared.symbols import *

L = Lib("icons.svg", 1000)
BOX = (-16, -16, 32, 32)

SERVED = {
    "wardrobe": "Clothing_General_Icon", "star": "Clothing_Special General_Icon_Enchantment", "calendar": "Clothing_Special_Monthly", "gift": "Clothing_Special_MysteryBox", "more": "Clothing_Accessories_Misc",
    "hair": "Clothing_Hair_Short MC_QV_Store_Hair MC_QV_Store_Hair_Short_Male Appearance_Hair", "crown": "Clothing_Head_CrownBoy Clothing_Head_CrownGirl MC_QV_Store_VIP", "outfit": "Clothing_OnePiece_Dress MC_QV_Store_Style",
    "party": "MC_QV_Store_Fun", "pool": "MC_QV_Store_Pool", "trophy": "MC_QV_Store_Sports Profile_Icon_Template",
    "furniture": "Furniture_Seating_Chair Enchantments_Inventory_Furniture", "garden": "Furniture_Garden_Theme", "music": "Furniture_Media_Stereo",
    "condo": "Furniture_Rooms_Room", "boost": "PowerItems_Icon", "inventory": "Enchantments_Inventory_Clothing", "album": "Enchantments_Inventory_Album", "dig": "Enchantments_Inventory_Shovel", "home": "Enchantments_Inventory_Residency",
    "shop": "Icon_Marketplace", "clap": "MC_ic_popularity", "eye": "Appearance_Eye",
    "Profile_AboutMe": "Profile_Icon_AboutMe", "Profile_Comments": "Profile_Icon_Comments", "Profile_Friends": "Profile_Icon_Friends", "Profile_Badges": "Profile_Icon_Badges", "Profile_Rezuri": "Profile_Icon_Rezuri",
    "Profile_Gear": "Profile_Icon_Inventory", "Profile_Looks": "Profile_Icon_Appearance", "UC_Album": "Profile_Icon_Album", "UC_Inbox": "Profile_Icon_Inbox", "UC_Challenges": "Profile_Icon_Challenge",
}
for name, serves in SERVED.items():
    for k in serves.split():
        icon(name)(k)

FACE = "W M-9 3Q-9 -8 0 -8T9 3Q9 12 0 12T-9 3Z"
EYES = "K o(-3.8,4,1.300) o(3.8,4,1.300)"
BOTTLE = "L b(-3,-13,6,8,1.500)|B b(-3.600,-14,7.200,3.600,1.400)|W M-3 -6H3Q3.500 -4 7 -1Q11 2.500 11 6.500Q11 13 4.500 13H-4.500Q-11 13 -11 6.500Q-11 2.500 -7 -1Q-3.500 -4 -3 -6Z|{c} M-8.600 3Q-4 .800 0 3T8.600 3Q9.200 4.600 9 6.500Q9 11 4.300 11H-4.300Q-9 11 -9 6.500Q-9.200 4.600 -8.600 3Z|{art}"
GEMSTONE = "{a} M-6 -12H6L11 -2L0 13.500L-11 -2Z|{b} M-6 -12H1L-3 -2H-11Z|{c} M4 -2H11L0 13.500Z|{art}"
CLOTHES = {
    "Clothing_Tops_ShortSleeve": "W M-5 -11.500L-13.500 -6.500L-10.500 1L-7.500 0V11Q-7.500 12.500 -6 12.500H6Q7.500 12.500 7.500 11V0L10.500 1L13.500 -6.500L5 -11.500Q0 -6 -5 -11.500Z|C b(-7.500,2,15,4.200,0)",
    "Clothing_Tops_LongSleeve": "L M-5.500 -8L-10 -5.500L-13.800 9L-9.600 10.300L-6 0ZM5.500 -8L10 -5.500L13.800 9L9.600 10.300L6 0Z|W M-6 -8Q0 -5 6 -8L7.500 -4V11Q7.500 12.500 6 12.500H-6Q-7.500 12.500 -7.500 11V-4Z|C M0 -13.500Q7 -13.500 7 -7.500Q4 -3.500 0 -3.500T-7 -7.500Q-7 -13.500 0 -13.500Z|K M0 -11Q3.800 -11 3.800 -8Q2 -6 0 -6T-3.800 -8Q-3.800 -11 0 -11Z|V b(-4.500,3.500,9,5.500,2)",
    "Clothing_Tops_Sleeveless": "W M-7 -12.500H-3.600Q-3 -5 0 -5T3.600 -12.500H7Q6 -4 9.500 -2V11Q9.500 12.500 8 12.500H-8Q-9.500 12.500 -9.500 11V-2Q-6 -4 -7 -12.500Z|T b(-9.500,2.500,19,4.200,0)",
    "Clothing_Bottoms_Baggy": "W M-8 -10H8L11 10H2.500L0 -1L-2.500 10H-11Z|C b(-8.500,-13,17,5,1.800)|L b(-11.300,8.800,9,4,1.600) b(2.300,8.800,9,4,1.600)",
    "Clothing_Bottoms_SkirtGirl": "C M-6.500 -8H6.500L13 9Q0 14 -13 9Z|#D9532F M-2.800 -8L-4.500 11.300L0 11.600V-8ZM3 -8L6.500 10.800L10 10L5.400 -8Z|W b(-7.300,-12,14.600,5,1.600)",
    "Clothing_OnePiece_Bodysuit": "w2.800 M-4.500 -12V-4M4.500 -12V-4|T M-6 -5.500H6V1H8.500L9.800 12.800H1.800L0 6L-1.800 12.800H-9.800L-8.500 1H-6Z|G o(-4.500,-4.500,1.700) o(4.500,-4.500,1.700)|D b(-3,-2,6,4.500,1.300)",
    "Clothing_Coats_Jacket": "#D9532F M-6 -11L-11.500 -8L-14 8L-9.800 9L-7 -1ZM6 -11L11.500 -8L14 8L9.800 9L7 -1Z|C M-5 -11.500L0 -8L5 -11.500L8 -9V12.500H-8V-9Z|W b(-8.200,9,16.400,3.800,1.400) M-1.200 -8.500H1.200V10H-1.200Z|L M-5.600 -12L-2.500 -13L0 -8.500L-3 -5.500ZM5.600 -12L2.500 -13L0 -8.500L3 -5.500Z",
    "Clothing_Coats_Vest": "T M-5 -12L-10 -9.500Q-7.500 -3 -10 1V11L-1 12.800V-2ZM5 -12L10 -9.500Q7.500 -3 10 1V11L1 12.800V-2Z|D b(-7.600,4.500,4.600,2,1) b(3,4.500,4.600,2,1)|W o(-2.800,1,1) o(-2.800,4.700,1) o(-2.800,8.400,1)",
    "Clothing_Head_Hat": "L e(0,6,14.500,5)|W M-7.500 5Q-8 -9.500 0 -9.500T7.500 5Q0 8.500 -7.500 5Z|C M-7.900 4.500Q-8 2 -7.500 -.800Q0 2.400 7.500 -.800Q8 2 7.900 4.500Q0 8 -7.900 4.500Z",
    "Clothing_Head_Mask": "W M-14.500 -6H14.500V-2Q14.500 8 7.500 8Q1.500 8 1.200 0H-1.200Q-1.500 8 -7.500 8Q-14.500 8 -14.500 -2Z|D M-12 -3.500H-3.400Q-3 5.300 -7.500 5.300T-12 -3.500ZM3.400 -3.500H12Q12 5.300 7.500 5.300T3.400 -3.500Z|E M-10.500 -3.500H-7L-10.500 1.500ZM5 -3.500H8.500L5 1.500Z",
    "Clothing_Feet_Boot": "C M-7 -11H3V-1Q12.500 .500 12.500 8V9H-7Z|W b(-8,-13,12,5,1.800)|L b(-8,8.500,21.500,4.200,1.500)|#D9532F b(-3,-4,6,2,1) b(-3,-.200,6,2,1)",
    "Clothing_Accessories_Belt": "C b(-15,-4,30,8,2.500)|#D9532F o(9,0,1.200) o(12.300,0,1.200)|G b(-7,-7,12.500,14,3)|K b(-4,-4,6.500,8,1)|Y b(-2.500,-1.200,7,2.400,1.200)",
    "Clothing_Accessories_Bracelet": "g3.400 M-11.500 -3a11.500 8 0 1 0 23 0a11.500 8 0 1 0 -23 0|T o(-7,6,3.200)|R h(0,9.500,4)|W o(7,6,3.200)",
    "Clothing_Accessories_TieBoy": "W M-3.500 -13L-12.500 -10.500L-7 -3.500L-2 -9ZM3.500 -13L12.500 -10.500L7 -3.500L2 -9Z|C M-3.200 -13H3.200L2 -8L6 7.500L0 13.800L-6 7.500L-2 -8Z|P M-3.600 -1.500L3 -4.800L3.700 -1.900L-4.400 2.200ZM-5.300 5.300L4.600 .500L5.300 3.400L-6 9Z",
    "Clothing_Accessories_NecklaceGirl": "W o(-11.500,-10,2.300) o(-11,-5,2.300) o(-8.500,-.700,2.400) o(-4.600,2.400,2.500) o(4.600,2.400,2.500) o(8.500,-.700,2.400) o(11,-5,2.300) o(11.500,-10,2.300)|G o(0,3.500,2.400)|T M0 4.500Q6 11 0 13.500Q-6 11 0 4.500Z",
    "Clothing_Hand_Hand": "C M-8 1L-11 -5Q-11.500 -7.500 -9.500 -7.500Q-8.300 -7.500 -7.500 -6L-5 -1.500L-7 -10Q-7 -12.500 -5 -12.500Q-3.500 -12.500 -3 -10.500L-1 -3V-12Q-1 -14 1 -14T3 -12V-3L5 -10Q5.500 -12 7.300 -11.700Q9 -11.300 8.600 -9L6.500 3Q6 7 4.500 9H-5Q-6.800 6 -8 1Z|W b(-6.500,7.500,12.800,5.500,2)|L b(-6.500,10,12.800,1.400,0)",
    "Clothing_Head_HairDecBoy": f"{FACE}|J M-12 6Q-15 -13 1 -13T12 6L9 2Q8 -3 3 -5Q-3 -1 -9 -1Q-10 3 -12 6Z|T M-12.600 -2.500Q-9 -7.500 0 -7.500T12.600 -2.500L12.400 1.500Q8 -3.500 0 -3.500T-12.400 1.500Z|{EYES}",
    "Clothing_Head_HairDecGirl": "R M-1 0Q-11 -11.500 -14 -7V7Q-11 11.500 -1 0ZM1 0Q11 -11.500 14 -7V7Q11 11.500 1 0Z|P M-3 -.500Q-8 -6 -11 -6L-10.500 -1.500ZM3 -.500Q8 -6 11 -6L10.500 -1.500Z|W b(-3.500,-4,7,8,2.800)",
    "Clothing_Special_MagicBox": "V b(-10.500,1,21,12,2.500)|M b(-13,-2,26,6,2.200)|W b(-2,-2,4,15,0)|y2.800 M0 -4Q-9 -6 -3.500 -9.500Q3 -12 -1 -14|G s(7.500,-9,4.500)|Y s(-9,-8,2.600)",
    "Clothing_Hair_Long": f"C M-12.500 13Q-14 -13 0 -13T12.500 13Q7 14 6 8H-6Q-7 14 -12.500 13Z|W M-8 2Q-8 -7 0 -7T8 2Q8 11 0 11T-8 2Z|C M-9 3Q-10 -9 1 -9.500Q9 -9 9 3Q5 1 3 -4Q-1 1 -9 3Z|{EYES}",
    "Clothing_Hair_Special": f"{FACE}|T M-11 3Q-14 -3 -10 -5Q-12 -11 -6 -10Q-4 -15 1 -12Q7 -15 8 -10Q14 -9 11 -4Q14 0 11 4Q8 0 8 -2Q3 0 2 -4Q-2 0 -5 -3Q-8 0 -11 3Z|E o(-5,-8,1.700) o(2,-10,1.700) o(8,-6.500,1.700)|{EYES}",
    "Clothing_Hair_Beards": f"{FACE}|C M-9.500 1Q-6 4 -5 7Q0 4 5 7Q6 4 9.500 1Q11 14 0 14T-9.500 1Z|#D9532F M-6 7.500Q-3 4 0 6.500Q3 4 6 7.500Q3 9.500 0 8Q-3 9.500 -6 7.500Z|K o(-3.800,.500,1.300) o(3.800,.500,1.300)",
}
same = {"MC_QV_Store_Hair_Long_Female": "Clothing_Hair_Long", "MC_QV_Store_Hair_Special_Female": "Clothing_Hair_Special", "MC_QV_Store_Hair_Facial_Male": "Clothing_Hair_Beards"}
CLOTHES |= {
    "MC_QV_Store_Hair_Short_Female": f"C M-12 7Q-14 -13 0 -13T12 7Q9 9 7 7H-7Q-9 9 -12 7Z|W M-8 2Q-8 -7 0 -7T8 2Q8 11.500 0 11.500T-8 2Z|C M-9 2.500V-6Q-5 -10 0 -10T9 -6V2.500Q8 -1.500 6 -1.500H-6Q-8 -1.500 -9 2.500Z|{EYES}",
    "MC_QV_Store_Hair_Long_Male": f"J M-11.500 11Q-13 -13 0 -13T11.500 11Q8 11 7 6H-7Q-8 11 -11.500 11Z|W M-8 2Q-8 -7 0 -7T8 2Q8 12 0 12T-8 2Z|J M-9 3Q-9 -9 0 -10Q9 -9 9 3Q7 -3 0 -6Q-7 -3 -9 3ZM-5.500 7.500Q0 5 5.500 7.500Q5 13 0 13T-5.500 7.500Z|{EYES}",
    "MC_QV_Store_Hair_Special_Male": f"{FACE}|L M-9.500 1Q-9 -7 -3 -8L3 -8Q9 -7 9.500 1Q7 -3.500 0 -4.500Q-7 -3.500 -9.500 1Z|T M-3.500 -4.500L-6 -13L-2.500 -11L-.500 -15.500L2.500 -11.500L6 -13.500L3.500 -4.500Q0 -3 -3.500 -4.500Z|E M-.500 -13L1.500 -5H-1.500Z|{EYES}",
}
HOME_THINGS = {
    "Furniture_Tables_Dining": "W M-11 -3H-7.500L-8.500 12.500H-11.500ZM11 -3H7.500L8.500 12.500H11.500Z|C b(-14.500,-5.500,29,5,2.300)|L b(-4.500,-12,9,6.500,1.800)|W M-3 -12.500Q-4 -14 -2.500 -15H2.500Q4 -14 3 -12.500Z",
    "Furniture_Beds_Bed": "W b(-14.500,-11,4,23,1.800) b(10.500,-3,4,15,1.800)|L b(-11,3.500,22,5,1)|C M-5 -2.500H8Q11 -2.500 11 .500V5.500H-5Z|I b(-10,-3.500,8,6.500,2.500)",
    "Furniture_Lighting_FloorLamp": "Y M-11 13L-6 -3H6L11 13Z|W b(-1.300,-4,2.600,15,0) b(-6,10,12,3.200,1.600)|G M-5 -13.500H5Q6 -13.500 6.400 -12.500L9.500 -2.500H-9.500L-6.400 -12.500Q-6 -13.500 -5 -13.500Z",
    "Furniture_Storage_Dresser": "L b(-10,9,3,4.500,1) b(7,9,3,4.500,1)|W b(-13,-10,26,21,2.800)|V b(-10.500,-7.500,21,7,1.500) b(-10.500,1.500,21,7,1.500)|G o(0,-4,1.900) o(0,5,1.900)",
    "Furniture_Decor_Accessories": "f2.400 M0 -1V-8M-1 0Q-5 -3 -6 -6M1 0Q5 -3 6 -6|P o(0,-10.500,3.400)|C o(-7,-7,3) o(7,-7,3)|T M-5 -2H5Q4 .500 7 3.500Q9.500 9.500 4 13.500H-4Q-9.500 9.500 -7 3.500Q-4 .500 -5 -2Z|E M-7.600 5.200H7.600Q8.200 6.800 7.700 8.400H-7.700Q-8.200 6.800 -7.600 5.200Z",
    "Furniture_Textiles_WallPaper": "W b(-9,-9,18,22,1.500)|C M-6 -6H-3V13H-6ZM-.200 -6H2.800V13H-.200ZM5.500 -6H8V13H5.500Z|L b(-13.500,-13,27,8,4)|V o(-9.800,-9,2)",
    "Furniture_Environment_Window": "L b(-13.500,9.500,27,3.800,1.700)|W M-10.500 10V-3Q-10.500 -13.500 0 -13.500T10.500 -3V10Z|G M-8 7.500V-3Q-8 -10 -1.300 -11V7.500ZM1.300 7.500V-11Q8 -10 8 -3V7.500Z|W b(-9,-2.500,18,2.400,0)",
}
LATER = {
    "Vehicle_Car": "C M-14.500 6V1Q-14.500 -2 -11 -2.500L-8 -9Q-7.300 -10.500 -5.500 -10.500H4Q6 -10.500 7 -9L10 -2.500Q14.500 -2 14.500 2V6Q14.500 7.500 13 7.500H-13Q-14.500 7.500 -14.500 6Z|Y M-6 -7.800H-1V-2.500H-8.500ZM1.200 -7.800H4.600L7.300 -2.500H1.200Z|W o(-8,7,4.500) o(8,7,4.500)|K o(-8,7,2) o(8,7,2)",
    "Vehicle_Skate": "W M-7.500 -11H1.500V-2Q11.500 -1 11.500 5V6H-7.500Z|C b(-8.500,-13,11,4.500,1.600)|L b(-9.500,5.500,22,3,1.300)|T o(-5.500,11,3.200) o(8,11,3.200)|l1.800 M-2 -5H3M-2 -2H4",
    "Vehicle_Skateboard": "L o(-7.500,4.500,3.600) o(7.500,4.500,3.600)|K o(-7.500,4.500,1.300) o(7.500,4.500,1.300)|c4.600 M-13 -6Q-10.500 -1 -7 -1H7Q10.500 -1 13 -6",
    "Vehicle_Hoverboard": "g2.400 M-9 6.500H-3M3 6.500H9M-7.500 11H-4.500M4.500 11H7.500|D b(-10,-1,7,4.500,1.500) b(3,-1,7,4.500,1.500)|T b(-15,-6,30,6.500,3.200)|E b(-11,-4.800,22,1.800,.900)",
    "Vehicle_Scooter": "w3.200 M-8 6.500H3.500L8 -11|c3.600 M3.500 -12H11|T o(-9,9,4) o(8,9,4)|K o(-9,9,1.500) o(8,9,1.500)",
    "Vehicle_Flying": "l1.800 M-5.500 3L-3 8M5.500 3L3 8|C M0 -14Q11 -13.500 10.500 -4Q9 2 3 5H-3Q-9 2 -10.500 -4Q-11 -13.500 0 -14Z|Y M0 -14Q5 -11 4.500 -4Q4 2 1.500 5H-1.500Q-4 2 -4.500 -4Q-5 -11 0 -14Z|B b(-4,8,8,6,1.800)",
    "Vehicle_Dragon": "H M-8 -3L-15 -6L-13.500 -1L-15 3.500L-8 4ZM8 -3L15 -6L13.500 -1L15 3.500L8 4Z|Y M-6.500 -8L-9.500 -15L-2.500 -10.500ZM6.500 -8L9.500 -15L2.500 -10.500Z|F M-9 -4Q-9 -11 0 -11T9 -4Q9 1 6 4.500Q6.500 13 0 13T-6 4.500Q-9 1 -9 -4Z|C M0 -13.500L2.200 -8.500L0 -3.500L-2.200 -8.500Z|N o(-2.200,7.500,1.100) o(2.200,7.500,1.100)|W o(-4.700,-2.500,2.700) o(4.700,-2.500,2.700)|K o(-4.200,-2.300,1.400) o(4.200,-2.300,1.400)|I M-4.500 11L-3.300 14L-2 12ZM4.500 11L3.300 14L2 12Z",
    "Enchantments_Charms_Tail": "A M-13 8Q-6 10 -3 4Q-5 -6 2 -11Q7 -14.500 12.500 -13.500Q10 -9.500 12 -4Q14 8 4 12.500Q-6 16 -13 8Z|W M2 -11Q7 -14.500 12.500 -13.500Q10 -9.500 12 -4Q8.500 -2.500 6.500 -5.500Q4.500 -3 1.200 -4.500Q-1.500 -5.500 -1.500 -6Q-.500 -9 2 -11Z",
    "Enchantments_Charms_Wings": "M M-1 7Q-2 -12 -14.500 -11.500Q-15.500 -3 -9.500 0Q-13 5 -8 9.500Q-3 11.500 -1 7ZM1 7Q2 -12 14.500 -11.500Q15.500 -3 9.500 0Q13 5 8 9.500Q3 11.500 1 7Z|W o(-9,-6.500,2.200) o(9,-6.500,2.200) o(-6.500,5,1.700) o(6.500,5,1.700)|G b(-1.300,-7,2.600,17,1.300)",
    "Enchantments_Charms_Horns": "R M-4 9Q-15 8 -14 -3Q-13 -10 -7 -13Q-9 -5 -2.500 2ZM4 9Q15 8 14 -3Q13 -10 7 -13Q9 -5 2.500 2Z|P M-5 6Q-12 4.500 -11.500 -2.500Q-10 2 -5 6ZM5 6Q12 4.500 11.500 -2.500Q10 2 5 6Z|W b(-6,7,12,4,2)",
    "Enchantments_Charms_Ears": "W M-8.500 12Q-14 -3 -9.500 -12Q-7 -15 -4.500 -11Q-1 -3 -1.500 12ZM8.500 12Q14 -3 9.500 -12Q7 -15 4.500 -11Q1 -3 1.500 12Z|P M-6.500 10Q-10 -2 -7.500 -9Q-4 -2 -3.500 10ZM6.500 10Q10 -2 7.500 -9Q4 -2 3.500 10Z|L b(-10.500,9,21,4,2)",
    "Enchantments_Potions_Glow": BOTTLE.format(c="G", art="W s(0,6.500,4)"),
    "Enchantments_Potions_Small": BOTTLE.format(c="T", art="w2.400 M0 3.500V8.500M-2.600 6.500L0 9L2.600 6.500"),
    "Enchantments_Potions_Patterns": BOTTLE.format(c="R", art="W o(-4.500,6.500,1.600) o(0,8.500,1.600) o(4.500,6.500,1.600) o(0,4.800,1.200)"),
    "Enchantments_Candies_Peppermint": "P M-8 0L-15 -5.500V5.500ZM8 0L15 -5.500V5.500Z|W o(0,0,9)|R M0 0Q-1 -5 3 -8.500Q6.500 -7.300 8.200 -3.800Q4 -3.500 0 0ZM0 0Q5 1 5.800 6.900Q2.500 9.600 -1.500 8.900Q.800 5 0 0ZM0 0Q-4.500 2.500 -8.500 -3Q-7 -7 -3 -8.500Q-3.500 -4 0 0Z",
    "Enchantments_Candies_Taffy": "E M-8 3L-15 0L-12.500 10ZM8 -3L15 0L12.500 -10Z|T M-9.500 -.500L4.500 -8.500Q8 -10 9.500 -6.500T9.500 .500L-4.500 8.500Q-8 10 -9.500 6.500T-9.500 -.500Z|W M-5.500 -2.800L-2.500 -4.500L1 5.400L-2 7ZM2 -7.100L5 -8.700L8 1.300L5 3Z",
    "Enchantments_Candies_Lollipop": "w3 M0 2V14|C o(0,-4,9.500)|w2.600 M0 -4Q2 -7 -1.500 -7.500Q-5.500 -7 -5 -3Q-4 1.500 1 1Q6 0 5.500 -5.500",
    "Enchantments_Crystals_Familiar": GEMSTONE.format(a="F", b="H", c="N", art="W e(0,2.500,3.800,3) o(-4.300,-1.800,1.600) o(-1.500,-4,1.600) o(1.700,-4,1.600) o(4.400,-1.800,1.600)"),
    "Enchantments_Crystals_Shapeshifting": GEMSTONE.format(a="M", b="S", c="V", art="w2.400 M-4.500 -1.500Q0 -7 4.500 -2.500M4.500 1.500Q0 7 -4.500 2.500|W M6.800 -5.800V.200L1.600 -1.600ZM-6.800 5.800V-.200L-1.600 1.600Z"),
    "Enchantments_Crystals_Superfriends": GEMSTONE.format(a="C", b="#FFC3A8", c="#D9532F", art="W h(0,0,5)"),
    "MC_pemberlit": "G M0 -14L12 -10V1Q12 10 0 14.500Q-12 10 -12 1V-10Z|V M0 -11.400L9.500 -8.200V1Q9.500 8 0 11.800Q-9.500 8 -9.500 1V-8.200Z|w3.400 M-3 7V-5.500H1Q5 -5.500 5 -2T1 1.500H-3",
}
for group in (CLOTHES, HOME_THINGS, LATER):
    for name, art in group.items():
        L.symbol(name, BOX, art, keep=True, also=[k for k, v in same.items() if v == name] + (["General_Icon_Vehicles"] if name == "Vehicle_Car" else []))

# Places for tattoos: one small figure from the front and from behind, the place in gold
BODY = "M-3.500 -5.500H3.500Q7 -5.500 7.600 -2L9 5Q8.800 7 7.300 6.300L5 .500L4.500 4L5 14H1L0 6.500L-1 14H-5L-4.500 4L-5 .500L-7.300 6.300Q-8.800 7 -9 5L-7.600 -2Q-7 -5.500 -3.500 -5.500Z"
PLACES = {"Head_Front": (0, 0, -9.300, 2.200), "Head_Back": (1, 0, -10, 2.200), "Chest": (0, 0, -2.800, 2.500), "Stomach": (0, 0, 2.300, 2.300), "Arm_Right": (0, -7.300, 1, 2.400), "Arm_Left": (0, 7.300, 1, 2.400),
          "Leg_Right": (0, -3, 9, 2.400), "Leg_Left": (0, 3, 9, 2.400), "Back_Upper": (1, 0, -2.500, 2.500), "Back_Lower": (1, 0, 2.500, 2.300)}
for place, (back, x, y, r) in PLACES.items():
    head = "L o(0,-10,4.600)|V M-4.700 -9.500Q-5 -15 0 -15T4.700 -9.500Q4 -6.800 0 -6.600T-4.700 -9.500Z" if back else "W o(0,-10,4.600)|V M-4.700 -10Q-5 -15 0 -15T4.700 -10Q2.500 -12.600 0 -12.600T-4.700 -10Z"
    L.symbol("Tatoo_" + place, BOX, f"{'L' if back else 'W'} {BODY}|{'V b(-.500,-4,1,7,.500)|' if back else ''}{head}|K o({x},{y},{r + .900})|G o({x},{y},{r})", keep=True,
             also=("General_Icon_Tattoos", "General_Icon_Tattoos_Small") if place == "Head_Front" else ())

# The profile
L.symbol("Icon_Parent", BOX, "W o(-4.500,-9.500,4.500)|C M-11.500 13V1Q-11.500 -4 -4.500 -4Q1 -4 2 0L4.500 4.500L2.500 6.500L0 4V13Z|L o(8,.500,3.500)|T M3.500 13V8.500Q3 4.800 8 4.800T13 8.500V13Z|W o(3.500,6,1.700)", keep=True)
SMALL = (-9, -9, 18, 18)
L.symbol("MC_icon_body_zoomout", SMALL, "W o(0,-4,2.300)|W M-2 -1.200H2Q3.600 -1.200 3.600 .500V3.500H1.900V8H-1.900V3.500H-3.600V.500Q-3.600 -1.200 -2 -1.200Z", keep=True)
L.symbol("MC_icon_body_zoomin", SMALL, "W o(0,-1.500,6)|W M-8.500 9Q-7 4.500 0 4.500T8.500 9Z|C M-6.400 -1Q-7 -8.300 0 -8.300T6.400 -1Q3 -4 0 -4.500T-6.400 -1Z", keep=True)
FEATURE = (-14, -14, 28, 28)
for name, art in {
    "Hand": "W M-8 2L-11 -4Q-11.500 -6.500 -9.500 -6.500Q-8.300 -6.500 -7.500 -5L-5 -.500L-7 -9Q-7 -11.500 -5 -11.500Q-3.500 -11.500 -3 -9.500L-1 -2V-11Q-1 -13 1 -13T3 -11V-2L5 -9Q5.500 -11 7.300 -10.700Q9 -10.300 8.600 -8L6.500 4Q5 12.500 -1 12.500Q-5 12.500 -8 2Z",
    "Eyebrow": "W M-12.500 -2Q-5 -11 12 -5Q13 -4 12 -3Q-2 -6 -10.500 1.500Q-13.500 1.500 -12.500 -2Z|l2.400 M-8.500 8Q0 1.500 8.500 8",
    "Face": "W M0 -12.500Q10.500 -12.500 10.500 -1Q9.500 12.800 0 12.800T-10.500 -1Q-10.500 -12.500 0 -12.500Z|K o(-4,-1,1.500) o(4,-1,1.500)|k2 M-3.500 6Q0 8.500 3.500 6",
    "Nose": "w3.600 M1.500 -11Q0 -3 -5.500 3.500Q-8.500 8.500 -2.500 8.500|w3.200 M2 9.500Q8 9.500 6.500 4",
    "Lips": "W M-13 0Q-8 -7 -4 -7Q-1 -7 0 -5.300Q1 -7 4 -7Q8 -7 13 0Q8 8.500 0 8.500T-13 0Z|K M-9.500 0Q-4 -2 0 -.600Q4 -2 9.500 0Q4 2 0 1.700T-9.500 0Z",
    "Size": "L o(-7.500,-.500,3)|L M-11.500 12.500V7Q-11.500 3.800 -7.500 3.800T-3.500 7V12.500Z|W o(5,-8.500,4)|W M-1 12.500V1.500Q-1 -3 5 -3T11 1.500V12.500Z",
}.items():
    L.symbol("Appearance_" + name, FEATURE, art, keep=True)
TINY = (-8, -8, 16, 16)
L.symbol("ic_SizeUp", TINY, "#1C1338:5 M-5 5L5 -5M-.500 -5H5V.500|w2.600 M-5 5L5 -5M-.500 -5H5V.500", keep=True)
L.symbol("ic_upOrDown", TINY, "#1C1338:5 M0 -5V5M-3.400 -2.200L0 -5.600L3.400 -2.200M-3.400 2.200L0 5.600L3.400 2.200|w2.600 M0 -5V5M-3.400 -2.200L0 -5.600L3.400 -2.200M-3.400 2.200L0 5.600L3.400 2.200", keep=True)
PARTS = {"Upperarm": "g4.600 M-7.500 -3.500L-9 1.500M7.500 -3.500L9 1.500", "Forearm": "g4.600 M-9.500 2L-10.500 7M9.500 2L10.500 7", "Upperleg": "g5 M-3.200 4.500L-3.500 7.500M3.200 4.500L3.500 7.500", "Lowerleg": "g5 M-3.600 9.500L-3.800 13M3.600 9.500L3.800 13"}
PERSON = "W o(0,-10.500,4.500)|W b(-5,-5.200,10,10,3)|w4 M-7.500 -3L-10.500 7M7.500 -3L10.500 7|w4.600 M-3.200 4L-3.800 13M3.200 4L3.800 13"
for name, part in PARTS.items():
    L.symbol("Scale_" + name, BOX, f"{PERSON}|{part}", keep=True)
L.symbol("Scale_Figure", BOX, PERSON + "|G b(-5,-5.200,10,10,3)", keep=True)
L.symbol("Scale_Width", BOX, PERSON.replace("M-7.500 -3L-10.500 7M7.500 -3L10.500 7", "M-6.500 -3L-7.500 6M6.500 -3L7.500 6") + "|G M-10.500 -5V5L-16 0ZM10.500 -5V5L16 0Z", keep=True)

# Things on a line of a list
ITEM = (-11, -11, 22, 22)
L.symbol("Icon_WishlistStar", ITEM, "G t(0,.500,11)|Y M0 -10.500V.500L-10.400 -2.800L-3.200 -3.900Z", keep=True)
L.symbol("Icon_BragBag", ITEM, "D M-6.500 -2.500H6.500V2H-6.500Z|c2.200 M-5 0V-3.500Q-5 -8.500 0 -8.500T5 -3.500V0|G s(0,-4,6.500)|W M-8.500 -1.500Q0 2 8.500 -1.500L10 8.500Q10.200 10.800 8 10.800H-8Q-10.200 10.800 -10 8.500Z|C h(0,5.500,3)", keep=True)
L.symbol("Item_Owned", TINY, "N o(0,.700,7.300)|F o(0,0,7.300)|i2.400 M-3.400 .200L-1 2.700L3.600 -2.600", keep=True, also=("Icon_ItemOwned",))
L.save()
